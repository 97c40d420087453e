#pragma once

#include <string>

#include "app/NotBuiltYet.h"

/// Builds the analytics events of the game.
class TessarAnalytics {
public:
    static void ForcedUpdatePopupData(const std::string& version) { NOT_BUILT_YET("analytics events"); }
    static void InventoryChangedData(const std::string& triggerReason, const std::string& changeType,
                                     const std::string& amount) {}
};
