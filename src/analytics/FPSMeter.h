#pragma once

#include "engine/core/SceneObject.h"

/// Measures the frame rate in windows of one second. Every figure reads as 0 when it lies outside 0 to 100.
class FPSMeter final : public Component {
public:
    static constexpr float UpdateInterval = 1, SpikeThreshold = 50;
    static constexpr int TotalFPSCountResetThreshold = 3600, TotalFPSResetThreshold = 9999999;

    static void Describe(Description<FPSMeter>&) {}

    float MinimumFps() const { return Plausible(_totals.minimum); }
    float MaximumFps() const { return Plausible(_totals.maximum); }
    float AverageFps() const { return _totals.windows ? Plausible(_totals.sum / float(_totals.windows)) : 0; }
    /// The number of windows below `SpikeThreshold`.
    int SpikeCount() const { return Plausible(_totals.spikes); }
    void SetInitialValues() { _totals = {}; }

    void Update() override;

private:
    struct Totals {
        float minimum = 60, maximum = 60, sum = 0;
        int windows = 0, spikes = 0;
    };

    template <class T> static T Plausible(T value) { return value >= 0 && value <= 100 ? value : 0; }

    Totals _totals;
    float _accumulated = 0;
    float _timeLeft = 0;
    int _frames = 0;
};
