/*
 * Links a floor item with its logical cell and lets hits reach it through cubes.
 */
#include "items/FloorItem.h"

#include "board/grid/Cell.h"

void FloorItem::SetLogicalCell(Cell* cell) {
    if (cell == _logicalCell) return;
    Cell* const previous = std::exchange(_logicalCell, cell);
    if (previous && previous->FloorItem() == this) previous->SetFloorItem(nullptr);
    if (!cell) return;
    cell->SetFloorItem(this);
    UpdateSorting(false);
}

void FloorItem::ExecuteEvenCellIsEmpty(const ExecuteBy& executeBy) {
    const ItemBase* const item = _logicalCell ? _logicalCell->LogicalItem() : nullptr;
    // A floor item without a cell counts as uncovered too; any main item but a cube shields it.
    if (!item || item->ItemType == ItemType::CubeItem) Execute(executeBy);
}
