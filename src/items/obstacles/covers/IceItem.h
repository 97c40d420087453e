#pragma once

#include "app/NotBuiltYet.h"
#include "app/util/Direction.h"
#include "items/ItemBase.h"

/// Grows into a neighbouring cell after a move that hit no ice.
class IceItem : public ItemBase {
public:
    static void Describe(Description<IceItem>& d) {
        d.Base<ItemBase>();
        NOT_BUILT_YET("ice");
    }
    /// False while it is stacked in another item.
    bool CanSpread() const { return !ParentItem(); }
    void PlayCreatedFromSpreadAnimation(Direction direction, ItemBase* replacedItem) {}
};
