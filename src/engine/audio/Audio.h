#pragma once

#include <memory>

#include "engine/assets/Asset.h"
#include "engine/core/SceneObject.h"

struct AudioSamples;

/// A sound file under "Audio/", OGG or WAV. Its length is known on loading; its samples are read when it first sounds,
/// which takes a millisecond or two: a scene that can't spare them calls `LoadSamples` before.
class AudioClip : public AssetObject {
public:
    double Length() const { return _length; }  // seconds
    void LoadSamples();
    /// What sounds goes on.
    void UnloadSamples() { _samples = nullptr; }
    bool HasSamples() const { return _samples != nullptr; }
    const std::shared_ptr<const AudioSamples>& Samples() const { return _samples; }

private:
    static std::shared_ptr<AssetObject> Load(const std::string& path);
    static const bool isRegistered;
    std::shared_ptr<const AudioSamples> _samples;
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
    /// Sample-accurate, for seamless bars. What this source still plays goes on up to that moment.
    void PlayAt(double audioTime);
    /// Cuts the one-shots too.
    void Stop();
    bool IsPlaying() const;
    /// Overlaps freely; its volume is a share of this source's.
    void PlayOneShot(const Asset<AudioClip>& clip, float volume = 1);

    void OnEnable() override;
    void OnDisable() override;
    void OnFieldsChanged() override;

private:
    bool CanPlay(const Asset<AudioClip>& clip) const;
    Asset<AudioClip> _clip;
    float _volume = 1;
    bool _loop = false, _muted = false, _playOnEnable = false;
};
