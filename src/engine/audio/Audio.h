#pragma once

#include <memory>

#include "engine/assets/Asset.h"
#include "engine/core/SceneObject.h"

struct AudioSamples;

/// A sound file under "Audio/", OGG or WAV. Its length is known on loading. Its samples are read when it first plays,
/// which takes a millisecond or two; call `LoadSamples` earlier to avoid that.
class AudioClip : public AssetObject {
public:
    double Length() const { return _length; }  // seconds
    void LoadSamples();
    /// Voices that are playing the clip are not affected.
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
    /// The audio clock. It keeps running through frame drops and stops while the game is paused.
    static double Now();
};

/// Plays clips; an object can have any number of sources. Disabling stops it. Playing without a clip logs a warning.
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
    /// Sample-accurate, for seamless music. Whatever this source is playing continues until that moment.
    void PlayAt(double audioTime);
    /// Also stops the one-shots.
    void Stop();
    bool IsPlaying() const;
    /// One-shots may overlap. `volume` is multiplied by this source's volume.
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
