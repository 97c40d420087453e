#pragma once

#include "engine/audio/Audio.h"

/// Engine-internal: mixes all voices into one stereo stream. The sound device's thread pulls the stream, which advances
/// the audio clock. Without a device (as in tests) frames advance it, and voices begin and end just the same.
class AudioMixer {
public:
    static constexpr int Rate = 48000;

    struct Start {
        Asset<AudioClip> clip;
        const AudioSource* owner = nullptr;
        float volume = 1;  // multiplied by the owner's volume
        float ownerVolume = 1;
        bool isMuted = false;
        bool loop = false;
        bool isOneShot = false;
        double at = 0;  // start time on the audio clock; a past time starts now
    };
    static void Play(Start start);

    // These act on a source's main voice. Its one-shots can only change volume or be stopped.
    static bool IsPlaying(const AudioSource* owner);
    enum class OneShots : uint8_t { Leave, Stop };
    static void Stop(const AudioSource* owner, OneShots oneShots);
    /// Keeps playing until `time`.
    static void StopAt(const AudioSource* owner, double time);
    static void SetLoop(const AudioSource* owner, bool loop);
    static void SetMuted(const AudioSource* owner, bool muted);
    static void SetVolume(const AudioSource* owner, float volume);

    /// Pauses the clock and all voices along with the game.
    static void SetPaused(bool paused);
    static double Now();

    /// Writes the next frames as interleaved stereo. Called by the device, and by tests that check the output.
    static void Mix(float* stereo, int frames);

    /// Left and right in turn.
    using Recording = std::vector<float>;
    /// For runs without a device: until the engine ends, every frame appends what a speaker would have played.
    static void Record(Recording* into);
};
