/*
 * Creates bubbles directly in their target cells, then moves them back to a common centre and lets
 * them fly out. Each sequence holds the win and logic locks until its last bubble has arrived or
 * it is killed. The controller owns the running sequences; a finished one removes itself through
 * the callback it was given, while Destroy kills those still in flight.
 */
#include "board/obstacles/BubbleItemSpreadController.h"

#include "board/StateService.h"
#include "board/goals/GoalType.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/Cell.h"
#include "board/grid/SortingService.h"
#include "board/loading/ItemBuilder.h"
#include "engine/util/Random.h"
#include "items/obstacles/covers/BubbleItem.h"
#include "protocol/level/ItemData.pb.h"

// The shortest flight must stay longer than SetToCellTime, or the callback below would get a
// negative time; 0.4 leaves 0.15 seconds.
static constexpr float MinDuration = 0.4f, MaxDuration = 0.6f;
static constexpr float SetToCellTime = 0.25f;  // before the bubble arrives

BubbleItemSpreadSequence::BubbleItemSpreadSequence(Vec3 center, const std::vector<Cell*>& cells,
                                                   std::function<void()> onSequenceComplete) {
    Data::Level::ItemData record;
    record.set_itemtype(ItemType::BubbleItem);
    _spreadSequence = Sequence(ScopeManager::LevelSessionScope()->ScopeObject());
    for (Cell* const cell : cells) {
        auto* const bubble = dynamic_cast<BubbleItem*>(ItemBuilder::Instance().CreateItemInCell(*cell, record));
        if (!bubble) continue;
        // Only the displayed position changes; the bubble already belongs to its cell.
        bubble->SetLocalPosition(center);
        bubble->ChangeSorting(SortingService::Instance().GetSortingForBubbleSpread(cell->Coordinate));
        // Each new bubble also raises the goal, so the level asks for the added ones too.
        LevelGoalService::Instance().IncreaseGoal(GoalType::BubbleGoal);
        bubble->IsPlayingSpreadSequence = true;
        _spreadingBubbleItems.push_back(bubble);

        const float duration = Random::Number(MinDuration, MaxDuration);
        // All flights are inserted at time 0 and run side by side, so the sequence lasts as long
        // as the longest of them.
        _spreadSequence.Insert(0, MoveTo(bubble->Object(), cell->FixedPosition.XY(), duration).SetEase(Ease::OutBack));
        _spreadSequence.InsertCallback(duration - SetToCellTime, [bubble = Ref<BubbleItem>(bubble)] {
            if (bubble) bubble->PlaySetToCellSequence();
        });
    }
    _locks = LockHolds(StateService::Instance().WinLock, StateService::Instance().LogicLock);
    _spreadSequence.OnComplete(
        [this, bubbles = _spreadingBubbleItems, onSequenceComplete = std::move(onSequenceComplete)] {
            // The locks go first, because the callback erases the list entry that owns this
            // object, and `_locks` with it.
            _locks.Release();
            onSequenceComplete();  // destroys this object
            for (const Ref<BubbleItem>& bubble : bubbles)
                if (bubble) bubble->IsPlayingSpreadSequence = false;
        });
}

void BubbleItemSpreadSequence::Kill() {
    // The animation is stopped before the bubbles are destroyed, so no tween or callback acts on
    // them afterwards.
    _spreadSequence.Kill();
    _locks.Release();
    for (const Ref<BubbleItem>& bubble : std::exchange(_spreadingBubbleItems, {}))
        if (bubble) bubble->DestroyItem();
}

void BubbleItemSpreadController::SpreadBubbleItems(Vec3 center, const std::vector<Cell*>& cells) {
    // The empty entry is added first so that the callback can capture its position. List iterators
    // stay valid while other sequences come and go.
    const auto place = _spreadSequences.emplace(_spreadSequences.end());
    *place =
        std::make_unique<BubbleItemSpreadSequence>(center, cells, [this, place] { _spreadSequences.erase(place); });
}

void BubbleItemSpreadController::Destroy() {
    for (const auto& sequence : std::exchange(_spreadSequences, {})) sequence->Kill();
}
