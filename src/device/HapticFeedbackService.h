#pragma once

#include <array>

#include "app/scopes/ServiceScope.h"

/// Strength of one pulse.
struct HapticFeedbackType {
    static constexpr int Light = 0, Medium = 1, Heavy = 2, Soft = 3, Rigid = 4, Selection = 5;
};

/// Pulses and the waits around them: the first before the first pulse, then one after each; the last one is used for
/// the rest.
struct HapticFeedbackSequence {
    std::vector<int> intensities;
    std::vector<float> delays;  // seconds
};

class HapticFeedbackSequenceUtil {
    static constexpr int Light = HapticFeedbackType::Light, Medium = HapticFeedbackType::Medium,
                         Heavy = HapticFeedbackType::Heavy;
    static std::vector<int> Pulses(size_t count, int intensity) { return std::vector<int>(count, intensity); }
    using S = HapticFeedbackSequence;

public:
    static inline const S SequenceShort{Pulses(2, Medium), {0, 0.05f}};
    static inline const S SequenceWrongMove{Pulses(2, Light), {0, 0.1f}};
    static inline const S SequenceRocket{Pulses(6, Medium), {0, 0.04f}};
    static inline const S SequenceDoubleRocket{Pulses(8, Medium), {0, 0.04f}};
    static inline const S SequenceBombExecute{Pulses(3, Medium), {0, 0.04f}};
    static inline const S SequenceBombExplode{Pulses(4, Medium), {0, 0.04f}};
    static inline const S SequenceBombRocketExecute{Pulses(10, Light), {0, 0.11f}};
    static inline const S SequenceBombRocketExplode{Pulses(8, Medium), {0, 0.04f}};
    static inline const S SequenceDoubleBombExecute{Pulses(11, Light), {0, 0.085f}};
    static inline const S SequenceDoubleBombExplode{{Heavy, Medium, Medium, Medium}, {0, 0.08f}};
    static inline const S SequenceDoubleMagnetStart{Pulses(9, Light), {0, 0.08f, 0.04f}};
    static inline const S SequenceDoubleMagnetFlash{{Heavy, Heavy, Medium, Medium}, {0, 0.04f}};
    static inline const S SequenceDoubleMagnetExplode{
        {Heavy, Medium, Medium, Medium, Medium, Medium, Medium, Medium, Medium}, {0, 0.04f}};
    static inline const S SequenceDoubleMagnetEnd{
        Pulses(14, Light),
        {0, 0.08f, 0.08f, 0.04f, 0.04f, 0.08f, 0.08f, 0.04f, 0.04f, 0.08f, 0.08f, 0.04f, 0.04f, 0.04f}};
    static inline const S SequencePlaneRocketHit{Pulses(6, Medium), {0.04f, 0.04f}};
    static inline const S SequencePlaneBombHit{Pulses(3, Medium), {0.04f, 0.04f}};
    static inline const S SequenceDoublePlane{Pulses(4, Light), {0, 0.1f, 0.1f, 0.08f, 0.05f}};
    static inline const S SequenceHammer{Pulses(2, Heavy), {0, 0.04f}};
    static inline const S SequenceWreckingBall{{Heavy, Heavy, Medium, Medium, Medium, Medium}, {0, 0.04f}};
    static inline const S SequenceDice{Pulses(9, Light),
                                       {0.3f, 0.08f, 0.08f, 0.04f, 0.04f, 0.08f, 0.08f, 0.04f, 0.04f}};
    static inline const S SequenceLogExplode{{Light, Light, Light, Light, Medium, Medium},
                                             {0.12f, 0.12f, 0.12f, 0.08f}};
    static inline const S SequenceBirdCollect{Pulses(2, Light), {0, 0.45f}};
};

/// Pulses the phone. Does nothing where there are no haptics or the player switched them off.
class HapticFeedbackService final : public ApplicationScoped<HapticFeedbackService> {
public:
    /// Asks the platform for its support and reads the player's switch.
    void Initialize();
    void Destroy() override { StopActiveSequences(); }

    bool Available() const { return _available; }
    /// The player's switch, stored on the device.
    bool Enabled() const { return _enabled; }
    void SetEnabled(bool enabled);

    /// Each intensity pulses at most once a frame.
    void PlayHapticFeedback(int intensity);
    void PlayHapticFeedbackSequence(const HapticFeedbackSequence& sequence);
    void StopActiveSequences();

    void PrepareHapticFeedbackGenerators();
    void ReleaseHapticFeedbackGenerators();

private:
    bool _available = false, _enabled = true;
    std::array<int64_t, 6> _lastTriggerFrameCountArray{};  // by intensity
    std::vector<Sequence> _activeSequences;
};
