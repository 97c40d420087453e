#pragma once

#include <memory>

#include "engine/assets/Asset.h"
#include "engine/core/SceneObject.h"

/// A sound file under "Audio/". Its length is known on loading.
class AudioClip : public AssetObject {
public:
    ~AudioClip() override;
    double Length() const { return _length; }  // seconds
    void LoadSamples();
    void UnloadSamples();
    bool HasSamples() const { return _samples != nullptr; }

private:
    friend class AudioMixer;
    friend class AudioClipLoader;
    struct Samples;
    std::shared_ptr<Samples> _samples;
    double _length = 0;
};

class AudioClock {
public:
    /// Runs on through frame drops, halts with the sound while the game is paused.
    static double Now();
};

/// Any number on any object. Disabling stops it. Playing none warns and does nothing.
class AudioSource : public Component {
public:
    static void Describe(Description<AudioSource>& d);

    void SetClip(Asset<AudioClip> clip) { _clip = std::move(clip); }
    const Asset<AudioClip>& Clip() const { return _clip; }
    void SetLoop(bool loop);
    float Volume() const { return _volume; }
    void SetVolume(float volume);
    bool IsMuted() const { return _muted; }
    void SetMute(bool muted);  // leaves one-shots alone

    void Play();  // from the start
    /// Sample-accurate, for seamless bars.
    void PlayAt(double audioTime);
    /// Cuts the one-shots too.
    void Stop();
    bool IsPlaying() const;
    /// Overlaps freely.
    void PlayOneShot(const Asset<AudioClip>& clip, float volume = 1);

    void OnEnable() override;
    void OnDisable() override;

private:
    Asset<AudioClip> _clip;
    float _volume = 1;
    bool _loop = false, _muted = false, _playOnEnable = false;
    uint64_t _voice = 0;
};
