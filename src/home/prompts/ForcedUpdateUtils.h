#pragma once

#include <string>

/// The minimum version of the game that the servers demand.
class ForcedUpdateUtils {
public:
    static constexpr const char* DefaultVersion = "0.0.0";
    /// Called for every ping reply. Anything but three numbers is rejected.
    static void UpdateForcedUpdateVersion(const std::string& versionName);
    static bool IsForcedUpdateRequired();
    /// Does nothing if it is open.
    static void ShowForcedUpdateDialog();
};
