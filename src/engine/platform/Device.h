#pragma once

#include <cstdint>
#include <string>

enum class Reachability : uint8_t { None, Local, Carrier };

/// Facts and services of the device. All have settable stand-ins.
class Device {
public:
    struct Facts {
        Reachability network = Reachability::Local;
        std::string language = "en";       // two letters
        std::string culture = "en-US";
        std::string region = "US";         // two letters
        std::string systemName;            // "Linux 6.1 (x86_64)"
        std::string modelName;
        std::string platform = "linux";    // fixed per run
        bool hasHaptics = false;
    };
    static const Facts& Get();
    static void Set(Facts facts);

    /// Opens an address in the browser or store; only http, https, mailto and market are passed on.
    static bool OpenAddress(const std::string& address);
    static void HapticPulse(float strength, float seconds);
    static std::string ClipboardText();
    static void SetClipboardText(const std::string& text);
};
