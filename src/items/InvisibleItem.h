#pragma once

#include "items/ItemBase.h"

/// Keeps a cell for something that is still in flight.
class InvisibleItem final : public ItemBase {
public:
    static void Describe(Description<InvisibleItem>& d) { d.Base<ItemBase>(); }

    /// Called when an item is placed here, so that whoever reserved the cell can decide what happens to it.
    Callback<Cell&, ItemBase&> OnSetItemToCellCalledForInvisibleItem;
};
