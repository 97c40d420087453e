#pragma once

#include "app/NotBuiltYet.h"

/// What is reported when the player's possessions change.
class InventoryChangedData {
public:
    /// Called just before a change, for the report that follows it.
    static void CacheCurrentInventory() { NOT_BUILT_YET("analytics events"); }
};
