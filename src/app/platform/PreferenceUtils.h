#pragma once

#include "engine/platform/Files.h"

/// The few values that are kept beside the databases.
class PreferenceUtils {
public:
    /// As of the last start; "0.0.0" on the first one.
    static std::string PreviousGameVersion() { return Preferences::GetText("GameVersion", "0.0.0"); }
    static void SetPreviousGameVersion(const std::string& version) { Preferences::SetText("GameVersion", version); }
    /// Raised by an update that the champions league has to follow.
    static bool IsClMigrationRequired() { return Preferences::GetInt("IsCLMigrationRequired") == 1; }
    static void SetIsClMigrationRequired(bool isRequired) { Preferences::SetInt("IsCLMigrationRequired", isRequired); }
    /// Level at which the duck race last warned; -1 for none.
    static int DuckRaceLastWarningShownLevel() { return Preferences::GetInt("DuckRaceLastWarningShownLevel", -1); }
    static void SetDuckRaceLastWarningShownLevel(int level) {
        Preferences::SetInt("DuckRaceLastWarningShownLevel", level);
    }
};
