#pragma once

#include "items/ItemBase.h"

/// One cell's part of an obstacle that belongs together and breaks as a whole.
class GroupedItem : public ItemBase {
public:
    static void Describe(Description<GroupedItem>& d) { d.Base<ItemBase>(); }
    static constexpr int Unreached = 1000;

    /// The item group id from the level file.
    virtual int GroupId() const = 0;

    int ExplosionOrder = Unreached;  // steps through the group from the part that was hit
};
