#pragma once

#include <limits>

#include "analytics/payloads/JsonInventory.h"
#include "data/inventory/InventoryType.h"

/// Caps what one purchase adds to the inventory, and reports what didn't fit. Create it before the first item is added.
class PurchaseExcessHandler {
public:
    static constexpr int InventoryCoinLimit = std::numeric_limits<int>::max(), InventoryItemLimit = 65535;

    /// Returns how much of `amount` may be added. Not for unlimited items.
    int Check(InventoryType inventoryType, int amount);
    /// Call once, after all items were added.
    void TrySendEvent() const;

private:
    JsonInventory _previousInventory{true};
    JsonInventory _excessInventory{false};
    bool _hasExcess = false;
};
