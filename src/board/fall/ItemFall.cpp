#include "board/fall/ItemFall.h"

#include "board/Level.h"
#include "board/StateService.h"
#include "board/grid/Grid.h"
#include "items/CeilItem.h"
#include "items/FloorItem.h"
#include "items/ItemBase.h"
#include "items/giants/GiantItem.h"
#include "level/strategies/LevelStrategyService.h"

ItemFall::ItemFall(ItemBase& item) : _itemBase(item) {
    const float multiplier = LevelStrategyService::Instance().GetItemFallSpeedMultiplier();
    _limitSpeed = 35 * multiplier;
    _initialSpeed = 7 * multiplier;
    _acceleration = 35 * multiplier;
}

bool ItemFall::CanFall(Cell&) { return _itemBase.CanFall(); }

void ItemFall::FallTo(Cell& target) {
    if (CeilItem* const ceil = target.CeilItem()) ceil->UpdateOnFallBehind();
    _itemBase.SetLogicalCell(&target);
    if (_state != FallState::Idle && _state != FallState::Completed) return;  // only the target changes
    _state = FallState::Started;
    LastLocalPosition = _itemBase.GetLocalPosition();
    _currentSpeed = _initialSpeed;
}

bool ItemFall::UpdateFall() {
    switch (_state) {
        case FallState::Idle: return false;
        case FallState::Started: _state = FallState::Falling; return true;
        case FallState::Paused:
            StartOnFallEndedAnimation();
            CheckPauseState();
            return true;
        case FallState::Falling:
            StartOnFallAnimation();
            Fall();
            return true;
        case FallState::Completed:
            StartOnFallEndedAnimation();
            _state = FallState::Idle;
            return false;
    }
    return false;
}

void ItemFall::StartOnFallAnimation() {
    if (_fallAnimation) return;
    OnFallStarted.Raise();
    _fallAnimation = true;
    _currentSpeed = _initialSpeed;
}

void ItemFall::Fall() {
    const float delta = Time::Delta();
    if (_waitedTimeBeforeFall < TotalTimeBeforeFall) {
        _waitedTimeBeforeFall += delta;
        return;
    }
    Cell* const logicalCell = _itemBase.LogicalCell();
    if (!logicalCell) return;
    const Grid& grid = logicalCell->Grid;
    Vec3 position = LastLocalPosition = _itemBase.GetLocalPosition();

    // Above the board there is no physical cell: the column's top cell comes next.
    const Cell* cellBelow;
    float pauseRow;
    if (const Cell* const physicalCell = _itemBase.PhysicalCell()) {
        cellBelow = physicalCell->Neighbor(Direction::Down);
        pauseRow = float(physicalCell->Coordinate.y);
    } else {
        const int column = std::clamp(int(position.x), 0, grid.Width - 1);
        cellBelow = grid.Item(column, grid.TopCellIndex[size_t(column)]);
        pauseRow = float(cellBelow->Coordinate.y + 1);
    }

    float height = position.y - (_currentSpeed * delta + _acceleration * delta * delta);
    if (cellBelow == logicalCell && cellBelow->FallLockCounter.IsLocked() && position.y + Tolerance >= pauseRow &&
        height - Tolerance < pauseRow) {
        _state = FallState::Paused;
        height = pauseRow;
    }
    if (const SceneObject* const below = ItemBelow.Get()) height = std::max(height, below->LocalPosition().y + 1);

    if (height <= logicalCell->FixedPosition.y) {
        position = logicalCell->FixedPosition;
        _state = FallState::Completed;
        _waitedTimeBeforeFall = 0;
    } else {
        position.y = height;
        if (_currentSpeed < _limitSpeed) _currentSpeed = std::min(_currentSpeed + _acceleration * delta, _limitSpeed);
    }
    _itemBase.SetLocalPosition(position);
}

void ItemFall::StartOnFallEndedAnimation() {
    if (!_fallAnimation) return;
    const Cell* const cell = _itemBase.LogicalCell();
    if (const Cell* const below = cell ? cell->Neighbor(Direction::Down) : nullptr) {
        if (ItemBase* const item = below->LogicalItem(); item && item->ItemFall)
            item->ItemFall->OnHitFromTop.Raise(_currentSpeed);
        if (FloorItem* const floor = below->FloorItem(); floor && floor->ItemFall)
            floor->ItemFall->OnHitFromTop.Raise(_currentSpeed);
    }
    OnFallEnded.Raise(_currentSpeed);
    _fallAnimation = false;
}

void ItemFall::CheckPauseState() {
    if (const Cell* const cell = _itemBase.PhysicalCell()) {
        if (cell->FallNeighbor && cell->FallNeighbor->FallLockCounter.IsLocked()) return;
        if (cell->FallLockCounter.IsLocked()) return;
    } else if (const Cell* const target = _itemBase.LogicalCell(); target && target->FallLockCounter.IsLocked()) {
        return;  // it waits above the board
    }
    if (StateService::Instance().FallLock.IsLocked()) return;
    _currentSpeed = _initialSpeed;
    _state = FallState::Falling;
}

void ItemFall::StopFallAndStickToCell() {
    if (_state != FallState::Started && _state != FallState::Paused && _state != FallState::Falling) return;
    Level::Instance().GameManager->RecalculateFallAndFill(_itemBase);
    if (const Cell* const cell = _itemBase.LogicalCell()) _itemBase.SetLocalPosition(cell->FixedPosition);
    _state = FallState::Completed;
    _waitedTimeBeforeFall = 0;
}

GiantItemFall::GiantItemFall(GiantItem& item) : ItemFall(item), _giantItem(item) {}

static bool IsBelowCellsBlank(const Cell* cell, int row) {
    while (cell->Coordinate.y > row) {
        cell = cell->FallNeighbor;
        if (!cell || cell->LogicalItemWithoutCeilItem()) return false;
    }
    return true;
}

bool GiantItemFall::CanFall(Cell& target) {
    if (!_giantItem.CanFall()) return false;
    const Cell* cell = _giantItem.LogicalCell();
    for (int column = 0; column < _giantItem.GetLengthX(); ++column) {
        if (!cell || !IsBelowCellsBlank(cell, target.Coordinate.y)) return false;
        cell = cell->Neighbor(Direction::Right);
    }
    return true;
}
