/*
 * Moves a rocket across the board and hits what it passes. The base class advances the sprite and
 * handles each newly entered coordinate once, in order. Horizontal rockets hit the cell at that
 * moment, while vertical ones compare item heights with the stretch flown since the last step,
 * because items fall along their path. Board locks last until the end of the grid, but the rocket
 * flies on to the edge of the screen and is finished only when its trail has faded.
 */
#include "items/specials/AbstractRocket.h"

#include "app/resources/ResourcesService.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/grid/Grid.h"
#include "board/specials/RocketService.h"
#include "engine/core/Time.h"
#include "items/CeilItem.h"
#include "items/FloorItem.h"
#include "items/specials/RocketSubItem.h"

static GridPoint ToCoordinate(Vec2 position) {
    return {int(std::nearbyint(position.x)), int(std::nearbyint(position.y))};
}

static bool HasReached(GridPoint coordinate, GridPoint border, Direction direction) {
    // The dot product measures progress along the flight. Flying left with a step of (-1, 0), x 2
    // has reached a border at 3, because -1 times -1 is 1.
    const GridPoint step = DirectionExtensions::GridVector(direction), offset = coordinate - border;
    return step.x * offset.x + step.y * offset.y >= 0;
}

void AbstractRocket::Initialize(Vec3 startPosition, const ExecuteBy& executeBy, ::Direction direction,
                                std::shared_ptr<LockCounterGroup> lockCounterGroup, bool forceFloor) {
    _executeBy = executeBy;
    _direction = direction;
    _forceExplodeFloorItems = forceFloor;
    // The start counts as already visited, so the stepping loop begins with the next cell; the
    // start cell only gets a fall lock below.
    _lastHitCoordinate = ToCoordinate(startPosition.XY());
    const RocketService& service = RocketService::Instance();
    _gridTargetCoordinate = service.GridTarget(_lastHitCoordinate, direction);
    _screenTargetCoordinate = service.ScreenTarget(_lastHitCoordinate, direction);

    const Grid& grid = *Level::Instance().Grid;
    _subItem = PoolingExtensions::Spawn(
        ResourcesService::Instance().GetTemplate<RocketSubItem>("SubItems/RocketSubItem"), grid.Container.Get());
    _subItem->Initialize(startPosition, direction, service.GetSprite(direction));
    _trailStartTime = Time::Game() + (executeBy.ExecuteType == ExecuteType::BombRocket ? BombRocketComboTrailDelay : 0);

    _lockGroup = std::move(lockCounterGroup);
    UpdateLocks(true);
    if (grid.IsInBounds(_lastHitCoordinate)) _lockGroup->AddLock(&grid.Item(_lastHitCoordinate)->FallLockCounter);
}

void AbstractRocket::UpdateLocks(bool locked) {
    // Makes repeated calls harmless, as the release is requested at both the grid's and the
    // screen's border.
    if (locked == _isLocked) return;
    _isLocked = locked;
    if (locked) {
        _boardLocks = LockHolds(StateService::Instance().LogicLock, StateService::Instance().InputLock);
        _lockGroup->Lock();
    } else {
        _lockGroup->Unlock();
        _boardLocks.Release();
    }
}

float AbstractRocket::Height() const { return _subItem->Object()->LocalPosition().y; }

bool AbstractRocket::UpdatePosition() {
    // The rocket has stopped and only its trail is left to wait for.
    if (_reachedToEdge) return Time::Game() >= _trailStopTime;
    if (!_trailStarted && Time::Game() >= _trailStartTime) {
        _trailStarted = true;
        _subItem->StartTrail();
    }
    const Vec2 direction = DirectionExtensions::Vector2(_direction);
    SceneObject* const body = _subItem->Object();
    body->SetLocalPosition(body->LocalPosition() + direction * (Time::Delta() * RocketSpeed));

    const Grid& grid = *Level::Instance().Grid;
    const GridPoint current = ToCoordinate(body->LocalPosition().XY() + direction * HitOffset);
    // Goes cell by cell, so a long frame skips none: from 2 to 5 it handles 3, 4 and 5.
    while (!HasReached(_lastHitCoordinate, current, _direction)) {
        _lastHitCoordinate = _lastHitCoordinate + DirectionExtensions::GridVector(_direction);
        if (HasReached(_lastHitCoordinate, _gridTargetCoordinate, _direction)) UpdateLocks(false);
        if (HasReached(_lastHitCoordinate, _screenTargetCoordinate, _direction)) {
            UpdateLocks(false);  // where the board is larger than the screen
            _reachedToEdge = true;
            _trailStopTime = Time::Game() + TrailFadeTime;
            _subItem->StopTrail();
            return false;
        }
        // Steps outside the grid still count towards the screen border, but have no cell to hit.
        if (!grid.IsInBounds(_lastHitCoordinate)) continue;
        Cell& cell = *grid.Item(_lastHitCoordinate);
        // The cell is locked before the hit, so nothing can fall into the gap that the hit may
        // open.
        _lockGroup->AddLock(&cell.FallLockCounter);
        DoCellOperation(cell);
    }
    return false;
}

void AbstractRocket::Remove() {
    if (_subItem && !_subItem->IsInPool) _subItem->Remove();
    _subItem = nullptr;
}

// ---- horizontal ----

void HorizontalRocket::DoCellOperation(Cell& cell) { cell.TryExecuteLogicalItem(*_executeBy, _forceExplodeFloorItems); }

// ---- vertical ----

void VerticalRocket::Initialize(Vec3 startPosition, const ExecuteBy& executeBy, ::Direction direction,
                                std::shared_ptr<LockCounterGroup> lockCounterGroup, bool forceFloor) {
    // Must come first, because Height reads the sub-item that it spawns.
    AbstractRocket::Initialize(startPosition, executeBy, direction, std::move(lockCounterGroup), forceFloor);
    const Grid& grid = *Level::Instance().Grid;
    if (const GridPoint start = ToCoordinate(startPosition.XY()); grid.IsInBounds(start)) {
        const int top = grid.TopCellIndex[size_t(start.x)];
        _topCoordinate = float(top + 3);
        // Cells are walked downwards, so a rising rocket needs the column from its top, while a
        // falling one can begin at its start. A start outside the grid leaves no cell, and nothing
        // is scanned.
        _startCell = grid.Item(start.x, direction == Direction::Up ? top : start.y);
    }
    _offset = direction == Direction::Up ? VerticalEffectOffset : -VerticalEffectOffset;
    _last = Height() + _offset;
}

bool VerticalRocket::UpdatePosition() {
    if (AbstractRocket::UpdatePosition()) return true;
    const float now = Height() + _offset;
    // The window joins the previous height to the present one, leaving no gap between frames.
    HitWindow(std::min(now, _last), std::max(now, _last));
    _last = now;
    return false;
}

/// Hits every item of the column that is drawn between the two heights.
void VerticalRocket::HitWindow(float bottom, float top) {
    // Higher than this there is nothing left in the column to hit.
    if (bottom >= _topCoordinate) return;
    top = std::min(top + RocketHitTolerance, _topCoordinate);
    const auto isIn = [&](const ItemBase& item) {
        return item.GetLocalPosition().y >= bottom && item.GetLocalPosition().y <= top;
    };
    for (Cell* cell = _startCell; cell; cell = cell->FallNeighbor) {
        if (FloorItem* const floor = cell->FloorItem();
            floor && _forceExplodeFloorItems && isIn(*floor) && Remember(*floor))
            floor->ExecuteEvenCellIsEmpty(*_executeBy);

        ItemBase* const item = cell->LogicalItem();
        if (!item) continue;
        const bool isFalling = item->ItemFall && item->ItemFall->IsFalling();
        // A falling item is tested by the stretch it fell, not by its position alone. With a
        // window from 4 to 5, an item that fell from 5.5 to 3.8 is outside at both ends, yet it
        // crossed the rocket and is hit.
        const bool isHit =
            isFalling ? item->GetLocalPosition().y < top && item->ItemFall->LastLocalPosition.y > bottom : isIn(*item);
        // Remember comes last, so that only items really hit are recorded; the windows of later
        // frames may overlap them again.
        if (!isHit || !Remember(*item)) continue;
        // The floor is hit along with an item only if that item is physically in its own cell, and
        // not while it is still on its way there.
        if (FloorItem* const floor = cell->FloorItem();
            floor && item->LogicalCell() == item->PhysicalCell() && Remember(*floor))
            floor->TryExecute(*_executeBy);
        item->TryExecute(*_executeBy);
    }
}

/// Returns false if the item was already hit. Pooled objects get reused, so the instance id is compared too.
bool VerticalRocket::Remember(const ItemBase& item) {
    const std::pair hit{&item, item.InstanceId};
    if (std::find(_alreadyHitItems.begin(), _alreadyHitItems.end(), hit) != _alreadyHitItems.end()) return false;
    _alreadyHitItems.push_back(hit);
    return true;
}
