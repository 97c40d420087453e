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

/// One place of the board, or a hole in it. Three layers: a ceil item covers everything and takes every hit first; the
/// main item belongs to the cell logically from the moment its fall is decided, physically while its body is over the
/// cell; the floor item lies below.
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
    /// None outside the grid and for holes.
    Cell* Neighbor(Direction direction) const { return _neighbors[size_t(direction)]; }
    std::vector<Cell*> MatchNeighbors;  // existing ones: up, right, down, left
    Cell* ClimbNeighbor = nullptr;      // nearest existing cell above, or the highest hole when there is none
    Cell* FallNeighbor = nullptr;       // nearest existing cell below, holes skipped

    // ---- items ----
    ItemBase* LogicalItem() const;  // the ceil item when there is one
    ItemBase* LogicalItemWithoutCeilItem() const { return _logicalItem; }
    ItemBase* PhysicalItem() const;  // likewise, and none when removed
    ItemBase* PhysicalItemWithoutCeilItem() const { return _physicalItem; }
    ItemBase* CurrentItem() const;  // likewise, and none while it falls
    ::FloorItem* FloorItem() const { return _floorItem; }
    ::CeilItem* CeilItem() const { return _ceilItem; }

    void SetLogicalItem(ItemBase* item);
    void SetPhysicalItem(ItemBase* item);
    void ClearPhysicalItemIfSame(const ItemBase* item);
    void SetFloorItem(::FloorItem* item);
    void SetCeilItem(::CeilItem* item);
    void ToggleItems(bool show);

    /// A special item is being formed here, or somebody is about to place an item.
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

    /// Empties the cell for a retry: items, locks, listeners.
    void Clear();
    /// End of the level: destroys the items.
    void Destroy();

private:
    void ExecuteFloor(const ExecuteBy& executeBy, bool forceFloor);

    std::array<Cell*, 9> _neighbors{};
    ItemBase* _logicalItem = nullptr;
    ItemBase* _physicalItem = nullptr;
    ::FloorItem* _floorItem = nullptr;
    ::CeilItem* _ceilItem = nullptr;
};
