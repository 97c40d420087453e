#pragma once

#include "items/ItemBase.h"

/// An obstacle that takes several hits. A glove takes all its layers at once.
class LayeredItem : public ItemBase {
public:
    static void Describe(Description<LayeredItem>& d) { d.Base<ItemBase>(); }

protected:
    void ExecuteByGloveItem(const ExecuteBy& executeBy) override {
        SetLayerCount(1);
        ItemBase::ExecuteByGloveItem(executeBy);
    }
};
