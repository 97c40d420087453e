#pragma once

#include "app/util/Direction.h"

class ItemBase;

/// Tells which neighbours of an item's cell belong to the same stone, billboard or wall. It reads the level file, since
/// the neighbours may not have been built yet.
class GroupShape {
public:
    /// One quarter of the cell, with the three neighbours that touch it.
    struct Quarter {
        bool isRight = false, isLower = false;
        bool horizontal = false, vertical = false, diagonal = false;

        bool IsInnerCorner() const { return horizontal && vertical && !diagonal; }
    };

    GroupShape(const ItemBase& item, int groupId);

    bool Continues(Direction direction) const;
    /// Quarters are numbered clockwise from the top left.
    Quarter GetQuarter(int index) const;

private:
    GridPoint _coordinate;
    int _itemType, _groupId;
};
