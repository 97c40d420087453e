#pragma once

#include <memory>

#include "engine/assets/Asset.h"
#include "engine/core/SceneObject.h"

class SoundFile;

/// A sound file under "Audio/", OGG or WAV. Its length is known on loading. Its samples are decoded in the background
/// when it first plays, which delays that sound by some milliseconds; `Preload` avoids the delay.
class AudioClip : public AssetObject {
public:
    double Length() const { return _length; }  // seconds
    /// Decodes in the background, as soon as there is a sound device.
    void Preload();
    /// Decodes before it returns.
    void LoadSamples();
    const std::shared_ptr<SoundFile>& File() const { return _file; }

private:
    static std::shared_ptr<AssetObject> Load(const std::string& path);
    static const bool isRegistered;
    std::shared_ptr<SoundFile> _file;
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
