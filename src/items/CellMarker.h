#pragma once

#include <optional>

#include "engine/core/Ref.h"
#include "engine/util/Math.h"

class Cell;
class InvisibleItem;

/// Keeps a cell for something that is still in flight. It puts an invisible item there, and removes it again when it is
/// itself destroyed, even if the item has fallen or waits above the board by then.
class CellMarker {
public:
    CellMarker() = default;
    ~CellMarker() { Remove(); }
    CellMarker(const CellMarker&) = delete;

    /// Moves the marker to this empty cell. The invisible item gives way to anything that is placed in the cell later.
    /// `localPosition`: as for `ItemBuilder::CreateItemInCell`.
    InvisibleItem& Place(Cell& cell, std::optional<Vec3> localPosition = {});
    void Remove();
    InvisibleItem* Item() const { return _item.Get(); }

    /// What has arrived, and the texts to log if other items get into its cell at the last moment.
    struct Newcomer {
        int itemType;
        const char *unexpectedItem, *removedAgain;
    };
    /// Removes the cell's main item for the newcomer, and whatever is put into the cell in answer to that.
    static void EmptyCell(Cell& cell, const Newcomer& newcomer);

private:
    Ref<InvisibleItem> _item;
};
