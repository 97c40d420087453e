#pragma once

#include "app/platform/PreferenceUtils.h"

/// Runs the one-time migrations after an update of the game.
class VersionChangeUtils {
public:
    /// The champions league migrates its data and then clears this flag.
    static bool IsClMigrationRequired() { return PreferenceUtils::IsClMigrationRequired(); }
    static void SetIsClMigrationRequired(bool isRequired) { PreferenceUtils::SetIsClMigrationRequired(isRequired); }
    static void OnVersionChange(const std::string& previousVersion, const std::string& newVersion);
};
