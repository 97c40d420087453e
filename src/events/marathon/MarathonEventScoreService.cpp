/*
 * Turns board events into marathon points for one level. Until the win sequence starts, yellow
 * cubes score, either as a tapped group or one by one as they are removed. After that, only
 * special items and the rockets made from leftover moves score. The set of ignored instances links
 * the handlers, so that a cube counted with its group doesn't score again on removal. Event gains
 * pass through Gain, which also shows a popup; CalculateSkippedScore adds to the score silently.
 */
#include "events/marathon/MarathonEventScoreService.h"

#include "app/resources/ResourcesService.h"
#include "board/Level.h"
#include "board/LevelActionService.h"
#include "board/goals/GoalType.h"
#include "board/goals/LevelMoveService.h"
#include "board/grid/Grid.h"
#include "board/match/MatchGroup.h"
#include "items/collect/MarathonGamePlayCollectAnimation.h"
#include "items/specials/SpecialItem.h"

static bool IsCollectedCube(const ItemBase* item) { return item && item->GoalType == GoalType::YellowCubeGoal; }

/// Rockets made from the moves left are counted as those moves.
static bool IsCountedSpecialItem(const ItemBase* item) {
    // The type check must come first, as the cast below is valid only for special items.
    if (!item || !ItemTypeExtensions::IsSpecialItem(item->ItemType)) return false;
    return static_cast<const SpecialItem*>(item)->PopulateType != PopulateType::RemainingMove;
}

static Vec3 WorldPositionOf(const Cell& cell) { return cell.FixedPosition + cell.Grid.GridOffset; }

void MarathonEventScoreService::Initialize() {
    LevelActionService& actions = LevelActionService::Instance();
    _subscriptions.clear();
    // From here on OnBeforeItemRemoved stops counting cubes and counts special items instead.
    _subscriptions.push_back(actions.OnLevelWinSequenceStarted.Subscribe([this] { _levelWinSequenceStarted = true; }));
    _subscriptions.push_back(
        actions.OnBeforeItemRemoved.Subscribe([this](ItemBase& item) { OnBeforeItemRemoved(item); }));
    _subscriptions.push_back(
        actions.OnItemReplaced.Subscribe([this](ItemBase& item, int newType) { OnItemReplaced(item, newType); }));
    _subscriptions.push_back(actions.OnBeforeCubeMatchExecuted.Subscribe(
        [this](CubeMatchGroup& group, Cell& tapped) { OnBeforeCubeMatchExecuted(group, tapped); }));
}

void MarathonEventScoreService::OnBeforeCubeMatchExecuted(const CubeMatchGroup& group, const Cell& tapped) {
    // The first cube decides for the whole group.
    if (!IsCollectedCube(group.MatchItems.front())) return;
    // The ids are stored before these cubes are removed, so OnBeforeItemRemoved passes over them.
    // A group of 5 gives one popup of 5 at the tapped cell.
    for (const ItemBase* const item : group.MatchItems) _instancesToIgnore.insert(item->InstanceId);
    Gain(WorldPositionOf(tapped), group.Size * CubeRemoveScore);
}

void MarathonEventScoreService::OnBeforeItemRemoved(const ItemBase& item) {
    if (_levelWinSequenceStarted) {
        if (IsCountedSpecialItem(&item)) Gain(item.Object()->Position(), BoosterOnLevelWonScore);
    } else if (item.ItemType == ItemType::CubeItem && IsCollectedCube(&item) &&
               !_instancesToIgnore.contains(item.InstanceId)) {
        Gain(item.Object()->Position(), CubeRemoveScore);
    }
}

void MarathonEventScoreService::OnItemReplaced(const ItemBase& item, int newItemType) {
    if (item.ItemType != ItemType::CubeItem) return;
    // A cube that turns into an ordinary item must not score when it is removed later. One that
    // becomes a rocket in the win sequence stands for a leftover move and gains 2.
    if (!ItemTypeExtensions::IsSpecialItem(newItemType))
        _instancesToIgnore.insert(item.InstanceId);
    else if (newItemType == ItemType::RocketItem && _levelWinSequenceStarted)
        Gain(item.Object()->Position(), RemainingMoveScore);
}

// With 3 moves and 2 counted special items left, this adds 3 * 2 + 2 * 2 = 10.
void MarathonEventScoreService::CalculateSkippedScore() {
    _score += RemainingMoveScore * std::max(0, LevelMoveService::Instance().MovesLeft());
    for (const Cell* const cell : Level::Instance().Grid->ExistingCells)
        if (IsCountedSpecialItem(cell->LogicalItem())) _score += BoosterOnLevelWonScore;
}

void MarathonEventScoreService::Gain(Vec3 position, int amount) {
    _score += amount;
    const auto label = ResourcesService::Instance().GetTemplate<MarathonGamePlayCollectAnimation>(
        "UI/Marathon/MarathonGamePlayCollectAnimation");
    // The points are already added, so a popup that can't be spawned costs nothing but the
    // display.
    if (auto* const popup = PoolingExtensions::Spawn(label, Scope()->ScopeObject()))
        popup->Initialize(position, GoalType::YellowCubeGoal, amount);
}
