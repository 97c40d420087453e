#pragma once

#include <array>

#include "app/util/Direction.h"
#include "app/util/LockCounter.h"
#include "board/match/ExecuteBy.h"
#include "engine/core/Event.h"

class CeilItem;
class FloorItem;
class Grid;
class ItemBase;
class PlanePriorityData;

/// One position on the board, or a hole in it. It has three layers. A ceil item covers the cell and takes every hit
/// first. The main item belongs to the cell logically as soon as its fall is decided, and physically while it is drawn
/// over the cell. The floor item lies below.
class Cell {
public:
    Cell(GridPoint coordinate, ::Grid& grid, bool cellExist);
    ~Cell();
    Cell(const Cell&) = delete;

    const GridPoint Coordinate;
    const Vec3 FixedPosition;  // in the grid's container
    ::Grid& Grid;
    const bool Exist;  // false: a hole, through which items fall

    // ---- neighbours, fixed after `InitializeCell` ----
    void InitializeCell();
    /// Returns null outside the grid and for holes.
    Cell* Neighbor(Direction direction) const { return _neighbors[size_t(direction)]; }
    std::vector<Cell*> MatchNeighbors;  // existing ones: up, right, down, left
    Cell* ClimbNeighbor = nullptr;      // nearest existing cell above, or the highest hole when there is none
    Cell* FallNeighbor = nullptr;       // nearest existing cell below, holes skipped

    // ---- items ----
    ItemBase* LogicalItem() const;  // the ceil item when there is one
    ItemBase* LogicalItemWithoutCeilItem() const { return _logicalItem; }
    ItemBase* PhysicalItem() const;  // likewise; null if the item was removed
    ItemBase* PhysicalItemWithoutCeilItem() const { return _physicalItem; }
    ItemBase* CurrentItem() const;  // likewise; null while the item falls
    ::FloorItem* FloorItem() const { return _floorItem; }
    ::CeilItem* CeilItem() const { return _ceilItem; }

    void SetLogicalItem(ItemBase* item);
    void SetPhysicalItem(ItemBase* item);
    void ClearPhysicalItemIfSame(const ItemBase* item);
    void SetFloorItem(::FloorItem* item);
    void SetCeilItem(::CeilItem* item);
    void ToggleItems(bool show);

    /// True while a special item is forming here, or an item is about to be placed.
    bool Reserved = false;
    void SetReserved(bool state) { Reserved = state; }

    LockCounter FallLockCounter{"FallLockCounter"};                    // nothing falls into or out of the cell
    LockCounter FallLockInclusiveCounter{"FallLockInclusiveCounter"};  // nothing passes through from above
    std::unique_ptr<::PlanePriorityData> PlanePriorityData;

    Event<> OnPhysicalItemSet;

    // ---- hits: which layers they reach ----
    void TryExecuteLogicalItem(const ExecuteBy& executeBy, bool forceFloor = false);
    void TryExecutePhysicalItem(const ExecuteBy& executeBy, bool forceFloor = false);
    void TryExecuteCurrentItem(const ExecuteBy& executeBy);
    void TryExecuteFloorItem(const ExecuteBy& executeBy);
    void TryExecuteByGlove(const ExecuteBy& executeBy);

    /// Removes items, locks and listeners for a retry.
    void Clear();
    /// Destroys the items at the end of the level.
    void Destroy();

private:
    void ExecuteFloor(const ExecuteBy& executeBy, bool forceFloor);

    std::array<Cell*, 9> _neighbors{};
    ItemBase* _logicalItem = nullptr;
    ItemBase* _physicalItem = nullptr;
    ::FloorItem* _floorItem = nullptr;
    ::CeilItem* _ceilItem = nullptr;
};
