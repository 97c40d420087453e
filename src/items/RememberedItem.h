#pragma once

#include "items/ItemBase.h"

/// An item that is looked up again in a later frame. Items come from pools: once it has gone back there this one is empty,
/// whoever uses the object by then.
class RememberedItem {
public:
    RememberedItem() = default;
    RememberedItem(ItemBase* item) : _item(item), _instanceId(item ? item->InstanceId : 0) {}

    ItemBase* Get() const {
        ItemBase* const item = _item.Get();
        return item && !item->IsInPool && item->InstanceId == _instanceId ? item : nullptr;
    }

private:
    Ref<ItemBase> _item;
    uint32_t _instanceId = 0;
};
