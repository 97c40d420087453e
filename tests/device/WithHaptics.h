#pragma once

#include "device/HapticFeedbackService.h"
#include "device/native/EditorNativeCallService.h"

/// A native service that has haptics and records the pulses.
class WithHaptics final : public EditorNativeCallService {
public:
    struct Pulse {
        int type = 0;
        double time = 0;
    };

    /// Replaces the service of the running game.
    static WithHaptics& Install() {
        const auto service = std::make_shared<WithHaptics>();
        Scope()->DeregisterService<NativeCallService>();
        Scope()->RegisterService<NativeCallService>(service);
        HapticFeedbackService::Instance().Initialize();
        return *service;
    }

    bool CheckHapticFeedbackSupport() override { return true; }
    bool PrepareHapticFeedbackGenerators() override { return true; }
    void PlayHapticFeedback(int type) override { Pulses.push_back({type, Time::Game()}); }

    std::vector<Pulse> Pulses;
};
