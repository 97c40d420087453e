#pragma once

#include "app/platform/PreferenceUtils.h"

/// What an update of the game has to bring along, once.
class VersionChangeUtils {
public:
    /// The champions league has to bring its data over, and then clears this.
    static bool IsClMigrationRequired() { return PreferenceUtils::IsClMigrationRequired(); }
    static void SetIsClMigrationRequired(bool isRequired) { PreferenceUtils::SetIsClMigrationRequired(isRequired); }
    static void OnVersionChange(const std::string& previousVersion, const std::string& newVersion);
};
