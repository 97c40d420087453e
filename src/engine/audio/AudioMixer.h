#pragma once

#include "engine/audio/Audio.h"

/// Engine side: plays all voices into one stereo stream. With a sound device the device's thread pulls the stream and
/// so moves the audio clock; without one (tests, a machine without sound) the frames move it, and the voices begin and
/// end just the same.
class AudioMixer {
public:
    static constexpr int Rate = 48000;

    struct Start {
        Asset<AudioClip> clip;
        const AudioSource* owner = nullptr;
        float volume = 1;  // times that of its owner
        float ownerVolume = 1;
        bool isMuted = false;
        bool loop = false;
        bool isOneShot = false;
        double at = 0;  // on the audio clock; what lies behind it begins now
    };
    static void Play(Start start);

    // What a source plays. Its one-shots are told apart: they only know volume and end.
    static bool IsPlaying(const AudioSource* owner);
    enum class OneShots : uint8_t { Leave, Stop };
    static void Stop(const AudioSource* owner, OneShots oneShots);
    /// It goes on up to that moment.
    static void StopAt(const AudioSource* owner, double time);
    static void SetLoop(const AudioSource* owner, bool loop);
    static void SetMuted(const AudioSource* owner, bool muted);
    static void SetVolume(const AudioSource* owner, float volume);

    /// With the game: the clock and all voices halt.
    static void SetPaused(bool paused);
    static double Now();

    /// Writes the next frames of the stream, left and right in turn. The device calls it; tests may, to hear what is
    /// played.
    static void Mix(float* stereo, int frames);
};
