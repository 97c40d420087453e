#pragma once

#include <cstdint>
#include <functional>
#include <string>

enum class Reachability : uint8_t { None, Local, Carrier };

/// Facts and services of the device. All have settable stand-ins.
class Device {
public:
    struct Facts {
        Reachability network = Reachability::Local;
        std::string language = "en";  // two letters
        std::string culture = "en-US";
        std::string region = "US";  // two letters
        std::string systemName;     // "Linux 6.1 (x86_64)"
        std::string modelName;
        std::string platform = "linux";  // fixed per run
        bool hasHaptics = false;
    };
    /// As the system tells them; the network is looked at again from time to time.
    static const Facts& Get();
    /// From now on these, until the engine ends.
    static void Set(Facts facts);

    /// What happens instead of the real thing, until the engine ends; empty ones leave it as it is.
    struct StandIns {
        std::function<bool(const std::string& address)> openAddress;
        std::function<void(float strength, float seconds)> hapticPulse;
    };
    static void SetStandIns(StandIns standIns);

    /// Opens an address in the browser or store; only http, https, mailto and market are passed on. False when nobody
    /// took it.
    static bool OpenAddress(const std::string& address);
    /// Strength from 0 to 1. Nothing happens where there are no haptics.
    static void HapticPulse(float strength, float seconds);
    static std::string ClipboardText();
    static void SetClipboardText(const std::string& text);
};
