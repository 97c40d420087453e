#pragma once

#include <string>

#include "app/NotBuiltYet.h"
#include "data/inventory/InventoryType.h"

/// What analytics is told of a changed inventory.
class InventoryChangedData {
public:
    /// Before the change.
    static void CacheCurrentInventory() { NOT_BUILT_YET("inventory changes in analytics"); }
    static std::string GetBoosterTriggerReason(InventoryType boosterType) { return "BoosterUse"; }
};
