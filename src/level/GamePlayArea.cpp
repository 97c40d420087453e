#include "level/GamePlayArea.h"

#include "analytics/LevelStatistics.h"
#include "app/ui/Sorting.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/boosters/BoosterService.h"
#include "board/goals/LevelMoveService.h"
#include "board/grid/Grid.h"
#include "board/match/MatchGroup.h"
#include "board/match/MatchService.h"
#include "board/planes/PlaneMachineGeneratorService.h"
#include "items/ItemBase.h"
#include "level/strategies/LevelStrategyService.h"

REGISTER_COMPONENT(GamePlayArea);

int GamePlayArea::GetOrder() const {
    return SortingLayerUtils::GetRenderOrder(SortingLayerUtils::GameplayLayerName, 0);
}
void GamePlayArea::SetLayer() { SetTouchLayer(InteractableAllLayerName); }

void GamePlayArea::OnStart() {
    InteractableObject::OnStart();
    Listen(OnTouchStarted, [this](Vec2 position) { CacheTouchPositionForSwipeCheck(position); });
    Listen(OnTouchEnded, [this](Vec2 position) {
        Invoke(position);
        CheckUserPerformedSwipe(position);
    });
}

Cell* GamePlayArea::GetTouchedCell(Vec2 p) const {
    const Grid& grid = *Level::Instance().Grid;
    const GridPoint coordinate{
        int(std::floor(p.x + float(grid.Width) * 0.5f)),
        int(std::floor(p.y + float(grid.Height) * 0.5f - LevelStrategyService::Instance().GetLevelContainerOffset()))};
    return grid.IsInBounds(coordinate) ? grid.Item(coordinate) : nullptr;
}

static bool IsInputLocked() {
    const StateService* const state = StateService::Find();
    return !state || state->InputLock.IsLocked();
}

void GamePlayArea::CacheTouchPositionForSwipeCheck(Vec2 position) {
    if (!IsInputLocked()) _touchStartCell = GetTouchedCell(position);
}

void GamePlayArea::Invoke(Vec2 position) {
    if (IsInputLocked()) return;
    if (Cell* const cell = GetTouchedCell(position); cell && cell->Exist) CellClicked(*cell);
}

void GamePlayArea::CheckUserPerformedSwipe(Vec2 position) {
    if (IsInputLocked() || !_touchStartCell) return;
    if (_touchStartCell != GetTouchedCell(position)) ++LevelStatistics::Instance().SwipeCount;
}

void GamePlayArea::PlayWrongMove(ItemBase& item) {
    item.PlayWrongMoveAnimation();
    LevelStatistics& statistics = LevelStatistics::Instance();
    ++(item.ItemType == ItemType::CubeItem ? statistics.CubeWrongMoveCount : statistics.ItemWrongMoveCount);
}

void GamePlayArea::CellClicked(Cell& cell) {
    if (BoosterService::Instance().IsBoosterSelected()) return BoosterService::Instance().TryActivateBooster(cell);
    ItemBase* const item = cell.CurrentItem();
    if (!item) return;

    if (item->MatchType == MatchType::Special) {
        OnBeforeValidMove.Raise();
        int usedItemType = item->ItemType;
        if (const auto group = MatchService::Instance().GetMatchGroup(cell)) {
            group->ExecuteAction(cell);
            if (const auto* const combo = dynamic_cast<const ComboMatchGroup*>(group.get()))
                usedItemType = combo->ComboItemType;
        } else {
            cell.TryExecuteCurrentItem(ExecuteBy(ExecuteType::Touch, ExecuteClass::User));
        }
        LevelStatistics::Instance().SpecialItemUsed(usedItemType);
    } else {
        const auto group = item->MatchType == MatchType::None ? nullptr : MatchService::Instance().GetMatchGroup(cell);
        // A plane machine is about to land where the new special item would stand.
        const auto* const cubes = dynamic_cast<const CubeMatchGroup*>(group.get());
        const bool isTaken = cubes && cubes->CanCreateSpecialItem &&
                             PlaneMachineGeneratorService::Instance().IsThereAnyUpcomingPlane(&cell);
        if (!group || isTaken) return PlayWrongMove(*item);
        OnBeforeValidMove.Raise();
        group->ExecuteAction(cell);
    }
    OnValidMove.Raise();
    LevelMoveService::Instance().TriggerMove();
}
