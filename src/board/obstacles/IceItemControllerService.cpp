/*
 * Grows the ice by one cell per move unless a hit cancels it. The before-move event queues a
 * growth, `Update` carries it out once the logic lock is free and nothing falls, and a growth
 * still waiting when the next move starts is done at that move's valid-move event. Both paths go
 * through `TrySpread`, which picks a pair of host and target, and `SpreadIceItem`, which swaps the
 * target's content for new ice.
 */
#include "board/obstacles/IceItemControllerService.h"

#include "app/random/RandomService.h"
#include "board/Level.h"
#include "board/LevelActionService.h"
#include "board/StateService.h"
#include "board/goals/GoalType.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/Grid.h"
#include "board/loading/ItemBuilder.h"
#include "items/CubeItem.h"
#include "items/obstacles/covers/IceItem.h"
#include "level/GamePlayArea.h"
#include "protocol/level/ItemData.pb.h"

IceItemControllerService::IceItemControllerService() {
    RegisterWithGameManager();
    if (const auto& playArea = Level::Instance().Grid->GamePlayArea) {
        _beforeValidMove = playArea->OnBeforeValidMove.Subscribe([this] { QueueSpreadTry(); });
        _validMove = playArea->OnValidMove.Subscribe([this] { TryForceSpreadTryForQueue(); });
    }
}

void IceItemControllerService::Register(IceItem& item) { _iceItems.push_back(&item); }
void IceItemControllerService::Deregister(IceItem& item) { std::erase(_iceItems, Ref<IceItem>(&item)); }

void IceItemControllerService::QueueSpreadTry() {
    if (_iceItems.empty()) return;
    // Both flags can be set at once: the forced one stands for the previous move, the plain one
    // for the move now starting. `ClearSpreadQueue` resets just the plain one, so a hit in this
    // move doesn't cancel the older growth.
    if (_shouldTryToSpread) _shouldTryToSpreadForced = true;
    _shouldTryToSpread = true;
}

void IceItemControllerService::TryForceSpreadTryForQueue() {
    if (!_iceItems.empty() && std::exchange(_shouldTryToSpreadForced, false)) TrySpread();
}

void IceItemControllerService::Update() {
    if (!_shouldTryToSpread || _iceItems.empty()) return;
    if (StateService::Instance().LogicLock.IsLocked() || StateService::Instance().FallExist) return;
    TrySpread();
    _shouldTryToSpread = false;
}

void IceItemControllerService::Reset() {
    _iceItems.clear();
    _shouldTryToSpread = _shouldTryToSpreadForced = false;
}

/// Returns a negative number if the ice can't grow there.
static int SpreadPriority(const Cell& target) {
    const ItemBase* const item = target.LogicalItem();
    if (!item) return 2;
    if (item->ItemType != ItemType::CubeItem || item->Reserved()) return -1;
    return static_cast<const CubeItem*>(item)->IsHinted ? 0 : 1;
}

void IceItemControllerService::TrySpread() {
    std::vector<CellPair> spreadableCells;
    // Starting at 0 rejects the -1 of unusable cells. A higher priority clears the list, so
    // priorities 0, 1, 1, 2 leave just the empty cell, and 1, 0, 1 leave the two unhinted cubes. A
    // cell that two ice items can reach is listed twice.
    int best = 0;
    for (const Ref<IceItem>& ice : _iceItems) {
        Cell* const host = ice ? ice->LogicalCell() : nullptr;
        if (!host || !ice->CanSpread()) continue;
        for (Cell* const target : host->MatchNeighbors) {
            const int priority = target->Reserved ? -1 : SpreadPriority(*target);
            if (priority < best) continue;
            if (priority > best) spreadableCells.clear();
            best = priority;
            spreadableCells.push_back({host, target});
        }
    }
    if (!spreadableCells.empty())
        SpreadIceItem(spreadableCells[size_t(RandomService::Instance().Random(0, int(spreadableCells.size())))]);
}

void IceItemControllerService::SpreadIceItem(const CellPair& cells) {
    ItemBase* const replaced = cells.TargetCell->LogicalItem();
    if (replaced) {
        if (replaced->LogicalCell() != replaced->PhysicalCell())
            replaced->ShowItem(false);  // still on its way into the cell
        LevelActionService::Instance().OnItemReplaced.Raise(*replaced, ItemType::IceItem);
        // The item has to outlive its removal, because the creation animation below still uses it.
        replaced->DestroyOnRemove = false;
        replaced->Remove();
    }
    Data::Level::ItemData record;
    record.set_itemtype(ItemType::IceItem);
    auto* const ice = dynamic_cast<IceItem*>(ItemBuilder::Instance().CreateItemInCell(*cells.TargetCell, record));
    if (ice)
        ice->PlayCreatedFromSpreadAnimation(
            DirectionExtensions::FindDirection(cells.HostCell->Coordinate, cells.TargetCell->Coordinate), replaced);
    LevelGoalService::Instance().IncreaseGoal(GoalType::IceGoal);
}
