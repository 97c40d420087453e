#pragma once

#include "app/NotBuiltYet.h"
#include "items/ItemBase.h"

/// Covers several cells. It stands on its anchor cell, the others hold placeholders that pass everything on to it.
class GiantItem : public ItemBase {
public:
    static void Describe(Description<GiantItem>& d) {
        d.Base<ItemBase>();
        NOT_BUILT_YET("placeholders, hits through them, rectangular and directional items");
    }

    /// Columns from the anchor cell to the right that must be empty below before the item may fall.
    virtual int GetLengthX() const { return 1; }

protected:
    std::unique_ptr<::ItemFall> MakeItemFall() override;
};
