#pragma once

#include "engine/platform/Files.h"

/// The few values that are kept beside the databases.
class PreferenceUtils {
public:
    /// The version at the previous launch; "0.0.0" on the first launch.
    static std::string PreviousGameVersion() { return Preferences::GetText("GameVersion", "0.0.0"); }
    static void SetPreviousGameVersion(const std::string& version) { Preferences::SetText("GameVersion", version); }
    /// Set by an update after which the champions league must migrate its data.
    static bool IsClMigrationRequired() { return Preferences::GetInt("IsCLMigrationRequired") == 1; }
    static void SetIsClMigrationRequired(bool isRequired) { Preferences::SetInt("IsCLMigrationRequired", isRequired); }
    /// Level at which the duck race last warned; -1 for none.
    static int DuckRaceLastWarningShownLevel() { return Preferences::GetInt("DuckRaceLastWarningShownLevel", -1); }
    static void SetDuckRaceLastWarningShownLevel(int level) {
        Preferences::SetInt("DuckRaceLastWarningShownLevel", level);
    }
};
