#pragma once

#include <cstdint>
#include <string>

#include "engine/util/Version.h"

struct CultureInfo {
    std::string Name;                      // "en-US"
    std::string EnglishName;               // "English (United States)"
    std::string TwoLetterISOLanguageName;  // "en"
};

/// Information about the build and the device. Each value is computed once.
class Constants {
public:
    static constexpr int OneHourInSeconds = 3600;

    static constexpr bool IsEditor = false, IsAndroid = false, IsIOS = false, IsWebGL = false, IsStandalone = true;
    static constexpr const char* CurrentPlatform = "android";  // the platform name sent to the servers

    /// The folder of the data shipped with the game.
    static const std::string& StreamingAssetsPath();
    static const Version& GameVersion();
    static const std::string& OSVersion();
    static Version IOSVersion() { return {0, 0}; }
    static int CurrentATTAuthorizationStatus() { return -1; }  // -1 on platforms without a tracking prompt
    static const CultureInfo& NativeCultureInfo();
    /// "+03:00"; without daylight saving.
    static const std::string& InitialTimeZoneInfo();
    /// Returns one of the languages for which the game has profanity lists and notices.
    static const std::string& DeviceLanguage();
    /// The game's page in the platform's store.
    static std::string StoreUrl();
    /// Two letters, or "UNKNOWN".
    static const std::string& RegionName();

    /// "1.34.2-beta" gives 34002; an invalid version gives 0.
    static int CalculateBundleVersion(const std::string& versionText);
};
