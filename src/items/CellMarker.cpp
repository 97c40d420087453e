/*
 * Reserves a cell by building an invisible item in it, and clears a cell for something that
 * arrives. A marker holds at most one item; when another item is set to the cell, the callback
 * puts it in and removes the placeholder.
 */
#include "items/CellMarker.h"

#include "app/log/LogManager.h"
#include "board/LevelActionService.h"
#include "board/grid/Cell.h"
#include "board/loading/ItemBuilder.h"
#include "engine/util/Format.h"
#include "items/InvisibleItem.h"
#include "protocol/level/ItemData.pb.h"

InvisibleItem& CellMarker::Place(Cell& cell, std::optional<Vec3> localPosition) {
    Remove();
    Data::Level::ItemData record;
    record.set_itemtype(ItemType::InvisibleItem);
    auto& item = dynamic_cast<InvisibleItem&>(*ItemBuilder::Instance().CreateItemInCell(cell, record, localPosition));
    item.SetReserved(true);
    item.SetWillBeRemoved(true);
    item.OnSetItemToCellCalledForInvisibleItem = [&item](Cell& markedCell, ItemBase& newItem) {
        markedCell.SetLogicalItem(&newItem);  // first, so that whoever placed the marker doesn't find the cell empty
        if (!item.Removed) item.Remove();
    };
    _item = &item;
    return item;
}

void CellMarker::Remove() {
    // _item is emptied before the removal, so a nested call finds nothing left to remove.
    InvisibleItem* const item = std::exchange(_item, nullptr).Get();
    if (!item) return;
    if (item->Removed)
        item->DestroyItem();  // it waits to enter the board again
    else
        item->Remove();
}

void CellMarker::EmptyCell(Cell& cell, const Newcomer& newcomer) {
    if (ItemBase* const item = cell.LogicalItemWithoutCeilItem()) {
        // Raised while the old item is still in the cell.
        LevelActionService::Instance().OnItemReplaced.Raise(*item, newcomer.itemType);
        item->Remove();
    }
    // Stays reserved while the loop removes whatever handlers have put in, until the cell has no
    // main item. The earlier value returns afterwards, so an outer reservation survives.
    const bool wasReserved = std::exchange(cell.Reserved, true);
    const std::string name = Format("({0}, {1})", cell.Coordinate.x, cell.Coordinate.y);
    while (ItemBase* const item = cell.LogicalItemWithoutCeilItem()) {
        if (item->ItemType != ItemType::InvisibleItem)
            LogManager::LogError(LogTag::Level, Format(newcomer.unexpectedItem, item->ItemType, name));
        LogManager::LogWarning(LogTag::Level, Format(newcomer.removedAgain, name, item->ItemType));
        item->Remove();
    }
    cell.Reserved = wasReserved;
}
