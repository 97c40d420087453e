#pragma once

#include <cstdint>
#include <string>

#include "engine/util/Version.h"

struct CultureInfo {
    std::string Name;                      // "en-US"
    std::string EnglishName;               // "English (United States)"
    std::string TwoLetterISOLanguageName;  // "en"
};

/// Facts about the build and the device. Each is found out once.
class Constants {
public:
    static constexpr int OneHourInSeconds = 3600;

    static constexpr bool IsEditor = false, IsAndroid = false, IsIOS = false, IsWebGL = false, IsStandalone = true;
    static constexpr const char* CurrentPlatform = "android";  // what the servers know this build as

    /// The folder of the data shipped with the game.
    static const std::string& StreamingAssetsPath();
    static const Version& GameVersion();
    static const std::string& OSVersion();
    static Version IOSVersion() { return {0, 0}; }
    static int AndroidSDKVersion() { return 0; }  // none on a computer
    static std::string OSVersionString() { return "Android SDK " + std::to_string(AndroidSDKVersion()); }
    static int CurrentATTAuthorizationStatus() { return -1; }  // only where the platform has that prompt
    static const CultureInfo& NativeCultureInfo();
    /// "+03:00"; without daylight saving.
    static const std::string& InitialTimeZoneInfo();
    /// One of the languages in which the game knows bad words and notices.
    static const std::string& DeviceLanguage();
    /// The game's page in the platform's store.
    static std::string StoreUrl();
    /// Two letters, or "UNKNOWN".
    static const std::string& RegionName();

    /// "1.34.2-beta" gives 34002; 0 for what is no version.
    static int CalculateBundleVersion(const std::string& versionText);
};
