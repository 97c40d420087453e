#include "items/obstacles/generators/SpreaderItems.h"

#include "app/AudioTag.h"
#include "board/StateService.h"
#include "board/goals/GoalType.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/Cell.h"
#include "board/grid/SortingService.h"
#include "board/loading/ItemBuilder.h"
#include "board/obstacles/BubbleItemSpreadController.h"
#include "items/obstacles/covers/IvyItem.h"
#include "protocol/level/ItemData.pb.h"

REGISTER_COMPONENT(IvyBasketItem);
REGISTER_COMPONENT(SoapItem);

static bool IsCellAvailableForSpread(const Cell* cell, int itemType) {
    if (!cell || !cell->Exist || cell->CeilItem() || cell->FloorItem()) return false;
    return !cell->LogicalItem() || cell->LogicalItem()->CanBeInsideCellItem(itemType);
}

/// The centre first, then its neighbours clockwise from the top.
static std::vector<Cell*> GetCellsAvailableForSpread(Cell& center, int itemType) {
    std::vector<Cell*> cells{&center};
    for (const Direction direction : DirectionExtensions::AllDirections) cells.push_back(center.Neighbor(direction));
    std::erase_if(cells, [itemType](const Cell* cell) { return !IsCellAvailableForSpread(cell, itemType); });
    return cells;
}

// Both kinds spread one frame after their hit, so that the wave which broke them cannot hit what they spread.

static Routine SpreadIvy(Cell* center) {
    StateService& state = StateService::Instance();
    const auto winLock = state.WinLock.Hold(), logicLock = state.LogicLock.Hold();
    co_await NextFrame();
    Data::Level::ItemData record;
    record.set_itemtype(ItemType::IvyItem);
    for (Cell* const cell : center ? GetCellsAvailableForSpread(*center, ItemType::IvyItem) : std::vector<Cell*>()) {
        auto& ivy = dynamic_cast<IvyItem&>(*ItemBuilder::Instance().CreateItemInCell(*cell, record));
        ivy.ChangeSorting(SortingService::Instance().GetSortingForIvySpread(cell->Coordinate));
        ivy.StartSpreading(center->FixedPosition);
        LevelGoalService::Instance().IncreaseGoal(GoalType::IvyGoal);
    }
    LevelGoalService::Instance().DecreaseGoal(GoalType::IvyBasketGoal);
}

static Routine SpreadBubbles(Cell* center) {
    const auto logicLock = StateService::Instance().LogicLock.Hold();  // the last move must not be lost in this frame
    co_await NextFrame();
    if (center)
        BubbleItemSpreadController::Instance().SpreadBubbleItems(
            center->FixedPosition, GetCellsAvailableForSpread(*center, ItemType::BubbleItem));
    LevelGoalService::Instance().DecreaseGoal(GoalType::SoapGoal);
}

void IvyBasketItem::Execute(const ExecuteBy& executeBy) {
    ScopeManager::LevelSessionScope()->CreateTask(SpreadIvy(PhysicalCell()));
    PlayHitEffect(AudioTag::Item_IvyBasket_Explode, 0);
    ItemBase::Execute(executeBy);
}

void SoapItem::Execute(const ExecuteBy& executeBy) {
    ScopeManager::LevelSessionScope()->CreateTask(SpreadBubbles(PhysicalCell()));
    PlayHitEffect(AudioTag::Item_Soap_Explode, 0);
    ItemBase::Execute(executeBy);
}
