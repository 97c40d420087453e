/*
 * Holds the items of one board position in layers and links the position to the cells around it.
 * The constructor only stores values. `InitializeCell` looks up other cells, so it must wait until
 * the grid has created them all. The setters keep the cell's pointer and the new item's logical
 * cell in step. The hit methods share one pattern, in which a ceil item stops the hit and
 * otherwise the floor item is hit before the main item. They differ in how they pick the main
 * item.
 */
#include "board/grid/Cell.h"

#include "board/grid/Grid.h"
#include "board/planes/PlanePriorityData.h"
#include "items/CeilItem.h"
#include "items/FloorItem.h"

// `PlanePriorityData` gets a reference to a cell whose item pointers, declared later, aren't
// initialized yet, so its constructor mustn't read them.
Cell::Cell(GridPoint coordinate, ::Grid& grid, bool cellExist)
    : Coordinate(coordinate),
      FixedPosition(coordinate.ToVec2()),
      Grid(grid),
      Exist(cellExist),
      PlanePriorityData(std::make_unique<::PlanePriorityData>(*this)) {}

// Defined here because destroying the `unique_ptr` member needs the complete `PlanePriorityData`
// type.
Cell::~Cell() = default;

void Cell::InitializeCell() {
    for (const Direction direction : DirectionExtensions::AllDirections) {
        const GridPoint neighbor = Coordinate + DirectionExtensions::GridVector(direction);
        // The existence check must come first, as `Item` doesn't check bounds: with a height of 9,
        // (0, 9) would give index 9, which is cell (1, 0).
        _neighbors[size_t(direction)] = Grid.CellExist(neighbor) ? Grid.Item(neighbor) : nullptr;
    }
    for (const Direction direction : DirectionExtensions::OrthogonalDirections)
        if (Cell* const neighbor = Neighbor(direction)) MatchNeighbors.push_back(neighbor);
    // Holes set links too, and the last write wins: a cell with only holes above it climbs to the highest one.
    for (int y = Coordinate.y - 1; y >= 0 && !FallNeighbor; --y)
        if (Grid.CellExist({Coordinate.x, y})) FallNeighbor = Grid.Item(Coordinate.x, y);
    // Works because cells are initialized bottom to top. With cells at rows 0 and 2 and a hole at
    // 1, the hole links itself to row 0 first, then row 2 replaces it.
    if (FallNeighbor) FallNeighbor->ClimbNeighbor = this;
}

// ---- items ----

ItemBase* Cell::LogicalItem() const { return _ceilItem ? _ceilItem : _logicalItem; }
ItemBase* Cell::PhysicalItem() const {
    if (_ceilItem) return _ceilItem;
    return _physicalItem && !_physicalItem->Removed ? _physicalItem : nullptr;
}
ItemBase* Cell::CurrentItem() const {
    if (_ceilItem) return _ceilItem;
    // An item without `ItemFall` can't be falling, so it is returned.
    const bool isFalling = _logicalItem && _logicalItem->ItemFall && _logicalItem->ItemFall->IsFalling();
    return isFalling ? nullptr : _logicalItem;
}

void Cell::SetLogicalItem(ItemBase* item) {
    if (item == _logicalItem) return;
    // The field changes before the items are told, so code run by `SetLogicalCell` already finds
    // the new item here.
    ItemBase* const previous = std::exchange(_logicalItem, item);
    // An item that has already moved to another cell keeps that link.
    if (previous && previous->LogicalCell() == this) previous->SetLogicalCell(nullptr);
    if (item) item->SetLogicalCell(this);
    // The `ItemBelow` links of the column follow from its logical items, so they are rebuilt after
    // each change.
    Grid.CacheItemBelowForColumn(Coordinate.x);
}

void Cell::SetPhysicalItem(ItemBase* item) {
    _physicalItem = item;
    OnPhysicalItemSet.Raise();
}

void Cell::ClearPhysicalItemIfSame(const ItemBase* item) {
    // Another item may have taken the place already, and it must stay.
    if (_physicalItem != item) return;
    // A special item on its way to a combo passes over this cell's own item, which becomes the physical item again when
    // the other has left.
    const bool wasPassing = _logicalItem && _logicalItem != item && _logicalItem->PhysicalCell() == this;
    SetPhysicalItem(wasPassing ? _logicalItem : nullptr);
}

void Cell::SetFloorItem(::FloorItem* item) {
    if (item == _floorItem) return;
    _floorItem = item;
    if (item) item->SetLogicalCell(this);
}

void Cell::SetCeilItem(::CeilItem* item) {
    if (item == _ceilItem) return;
    _ceilItem = item;
    if (item) item->SetLogicalCell(this);
}

void Cell::ToggleItems(bool show) {
    if (_logicalItem) _logicalItem->ShowItem(show);
    if (_floorItem) _floorItem->ShowItem(show);
}

// ---- hits ----

void Cell::ExecuteFloor(const ExecuteBy& executeBy, bool forceFloor) {
    if (!_floorItem) return;
    if (forceFloor)
        _floorItem->ExecuteEvenCellIsEmpty(executeBy);
    else
        _floorItem->TryExecute(executeBy);
}

void Cell::TryExecuteLogicalItem(const ExecuteBy& executeBy, bool forceFloor) {
    if (_ceilItem) return _ceilItem->TryExecute(executeBy);
    ExecuteFloor(executeBy, forceFloor);
    if (_logicalItem) _logicalItem->TryExecute(executeBy);
}

void Cell::TryExecutePhysicalItem(const ExecuteBy& executeBy, bool forceFloor) {
    if (_ceilItem) return _ceilItem->TryExecute(executeBy);
    ExecuteFloor(executeBy, forceFloor);
    // Looked up after the floor hit, so a change made by that hit counts.
    if (ItemBase* const item = PhysicalItem()) item->TryExecute(executeBy);
}

void Cell::TryExecuteCurrentItem(const ExecuteBy& executeBy) {
    if (_ceilItem) return _ceilItem->TryExecute(executeBy);
    ExecuteFloor(executeBy, false);
    if (ItemBase* const item = CurrentItem()) item->TryExecute(executeBy);
}

void Cell::TryExecuteFloorItem(const ExecuteBy& executeBy) { ExecuteFloor(executeBy, false); }

void Cell::TryExecuteByGlove(const ExecuteBy& executeBy) {
    if (_ceilItem) {
        // Unlike the other hits, this one can go on below a ceil item. If the ceil item doesn't
        // allow that, no layer is hit, not even the ceil item.
        if (!_ceilItem->CanBeExplodedUnderByGlove()) return;
        _ceilItem->TryExecuteByGlove(executeBy);
    }
    if (_floorItem) _floorItem->TryExecuteByGlove(executeBy);
    if (_logicalItem) _logicalItem->TryExecuteByGlove(executeBy);
}

// ---- teardown ----

void Cell::Clear() {
    for (ItemBase* item = _logicalItem; item;) {
        ItemBase* const child = item->ChildItem();
        // A main item can hold a child, as a cage does, so the chain is walked from the outside
        // in. The child is read before the link to it is cut.
        item->SetChildItem(nullptr);
        item->SetLogicalCell(nullptr);
        item->DestroyItem();
        item = child;
    }
    _physicalItem = nullptr;  // no notification: nothing may react while the board is cleared
    for (ItemBase* item : {static_cast<ItemBase*>(_floorItem), static_cast<ItemBase*>(_ceilItem)}) {
        if (!item) continue;
        item->DestroyItem();
        item->SetLogicalCell(nullptr);
    }
    _logicalItem = nullptr;
    _floorItem = nullptr;
    _ceilItem = nullptr;
    OnPhysicalItemSet.Clear();
    FallLockCounter.Clear();
    FallLockInclusiveCounter.Clear();
    // Neighbour links and `PlanePriorityData` stay, because the same cell is used for the next
    // attempt.
    Reserved = false;
}

// Leaves the item pointers and locks as they are, unlike `Clear`, so the cell's items mustn't be
// used afterwards.
void Cell::Destroy() {
    for (ItemBase* item = _logicalItem; item;) {
        ItemBase* const child = item->ChildItem();  // read first: recycling clears the child
        item->DestroyItem();
        item = child;
    }
    if (_floorItem) _floorItem->DestroyItem();
    if (_ceilItem) _ceilItem->DestroyItem();
    OnPhysicalItemSet.Clear();
}
