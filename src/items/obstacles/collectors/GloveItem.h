#pragma once

#include "app/NotBuiltYet.h"
#include "items/ItemBase.h"
#include "items/obstacles/collectors/ICollectorItem.h"

/// Collects cubes of its colour, then punches across the board.
class GloveItem : public ItemBase, public ICollectorItem {
public:
    static void Describe(Description<GloveItem>& d) {
        d.Base<ItemBase>();
        NOT_BUILT_YET("gloves");
    }
};
