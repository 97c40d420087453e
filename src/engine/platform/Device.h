#pragma once

#include <cstdint>
#include <functional>
#include <string>

enum class Reachability : uint8_t { None, Local, Carrier };

/// Information about the device, and its services. Tests can replace all of them.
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
    /// Returns what the system reports. Network reachability is refreshed periodically.
    static const Facts& Get();
    /// Overrides the facts until the engine shuts down.
    static void Set(Facts facts);

    /// Replacements for the real services until the engine shuts down. An empty function keeps the real one.
    struct StandIns {
        std::function<bool(const std::string& address)> openAddress;
        std::function<void(float strength, float seconds)> hapticPulse;
    };
    static void SetStandIns(StandIns standIns);

    /// Opens a URL in the browser or store; only http, https, mailto and market are allowed. Returns false on failure.
    static bool OpenAddress(const std::string& address);
    /// Strength from 0 to 1. Nothing happens where there are no haptics.
    static void HapticPulse(float strength, float seconds);
    /// Shows a message box of the system and waits until it is closed. It needs no window: use it when the game can't
    /// start.
    static void ShowError(const std::string& title, const std::string& text);
};
