#pragma once

#include "items/ItemBase.h"

/// Keeps a cell for something that is still in flight.
class InvisibleItem final : public ItemBase {
public:
    static void Describe(Description<InvisibleItem>& d) { d.Base<ItemBase>(); }

    /// Somebody places an item here: whoever booked the cell decides what becomes of it.
    Callback<Cell&, ItemBase&> OnSetItemToCellCalledForInvisibleItem;
};
