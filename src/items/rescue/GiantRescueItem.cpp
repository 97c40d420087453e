/*
 * Decides when the item can leave the board and starts its flight. The end of a fall and the
 * removal of a parent or ceil item each trigger the same check, which passes at most once per item
 * because it marks the item as about to be removed.
 */
#include "items/rescue/GiantRescueItem.h"

#include "board/grid/Cell.h"
#include "level/rescue/RescueLevelService.h"
#include "level/rescue/scene/RescueLevelGoal.h"

void GiantRescueItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    RectangularGiantItem::Initialize(itemData, resources, {1, 2});
    Listen(ItemFall->OnFallEnded, [this](float) { CheckCollectionCondition(); });
    Listen(OnParentItemRemove, [this] { CheckCollectionCondition(); });
    Listen(OnCeilItemRemoved, [this] { CheckCollectionCondition(); });
}

bool GiantRescueItem::IsExecutionConditionsMet(const ExecuteBy& executeBy) {
    return executeBy.ExecuteType == ExecuteType::BottomTouch && ItemBase::IsExecutionConditionsMet(executeBy);
}

void GiantRescueItem::CheckCollectionCondition() {
    const Cell* const cell = LogicalCell();
    // A fall neighbor means that the column goes on below, so the item is not at the bottom yet.
    if (!cell || cell->FallNeighbor || cell->CeilItem() || WillBeRemoved()) return;
    if (GetLocalPosition().y > cell->FixedPosition.y) return;  // still on its way; the landing checks again
    // Set before the flight starts, so that a later event can't start a second one.
    SetWillBeRemoved(true);
    RescueLevelService* const rescue = RescueLevelService::Find();
    if (RescueLevelGoal* const goal = rescue ? rescue->GetNextGoal() : nullptr)
        PlayCollectSequence(*goal);
    else
        ScoreAndRemove();
}

void GiantRescueItem::Arrive(RescueLevelGoal* goal) {
    RescueLevelService& rescue = RescueLevelService::Instance();
    rescue.OnCountdownUpdated();
    rescue.UpdateTopPanelProgressBar();
    ScoreAndRemove();
    if (goal) goal->OnCollectedItemHit();
}
