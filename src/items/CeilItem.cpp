/*
 * Links a covering item with its cell and tells the main item underneath when the cover arrives or
 * goes.
 */
#include "items/CeilItem.h"

#include "board/grid/Cell.h"
#include "items/FloorItem.h"

void CeilItem::SetLogicalCell(Cell* cell) {
    if (cell == _logicalCell) return;
    // The field changes first, so a nested call with the same cell returns at once. A previous
    // cell that already has another cover keeps it.
    Cell* const previous = std::exchange(_logicalCell, cell);
    if (previous && previous->CeilItem() == this) previous->SetCeilItem(nullptr);
    if (!cell) return;
    cell->SetCeilItem(this);
    UpdateSorting(false);
}

void CeilItem::SetPhysicalCell(Cell* cell) {
    if (!_logicalCell && Removed) cell = nullptr;
    if (cell == _physicalCell) return;
    if (_physicalCell) _physicalCell->ClearPhysicalItemIfSame(this);
    _physicalCell = cell;  // the cell tracks its ceil item itself
    if (cell && cell->FloorItem()) cell->FloorItem()->OnItemEnterCell.Raise();
}

void CeilItem::OnItemSetToCell() {
    if (ItemBase* const covered = _logicalCell ? _logicalCell->LogicalItemWithoutCeilItem() : nullptr)
        covered->OnCeilItemSet.Raise();
}

void CeilItem::Execute(const ExecuteBy& executeBy) {
    // Looked up before the base call, which can remove this item and so clear _logicalCell.
    const Ref<ItemBase> covered = _logicalCell ? _logicalCell->LogicalItemWithoutCeilItem() : nullptr;
    ItemBase::Execute(executeBy);
    if (covered) covered->OnCeilItemRemoved.Raise();
}
