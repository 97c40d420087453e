#pragma once

#include "app/AudioTag.h"
#include "app/scopes/ServiceScope.h"
#include "app/util/LockCounter.h"
#include "engine/audio/Audio.h"

class IScene;

/// How repeats of one tag are throttled. `amount` is the parameter of `AudioService::Play`.
enum class AudioPlayMode {
    Multiple,  // never skipped
    Single,    // skipped while the tag's last play still sounds
    Frame,     // skipped in the frame of the last play and for `amount` frames more
    Time,      // skipped for `amount` seconds after the last play
};

/// The one place that makes sound: effects by tag, the music of the scene, and sources that other objects own.
class AudioService final : public Component, public ApplicationScoped<AudioService> {
public:
    static constexpr float DefaultFadeTime = 0.4f;

    static void Describe(Description<AudioService>&) {}

    /// Reads the player's switches.
    void Initialize();
    void Destroy() override;

    void Play(AudioTag tag, AudioPlayMode mode = AudioPlayMode::Frame, float amount = 0);
    /// For moments in which many different effects add up. It holds for those that start from now on, until the scene
    /// changes or the level is retried.
    void SetEffectsVolume(float volume) { _effectsVolume = volume; }
    /// In seconds, for sounds that must end with a movement.
    float GetLength(AudioTag tag) const;
    /// Raised for every effect that `Play` starts.
    Event<AudioTag, const AudioClip&> OnPlayed;

    /// The player's switches, stored on the device.
    bool SfxEnabled() const { return _sfxEnabled; }
    void SetSfxEnabled(bool enabled);
    bool MusicEnabled() const { return _musicEnabled; }
    void SetMusicEnabled(bool enabled);

    /// Starts the song of the active scene from its beginning, even if it is playing already.
    void PlaySong();
    /// `afterStop` is dropped if another fade or a start interrupts this one.
    void StopSong(std::function<void()> afterStop = {}, float fadeTime = DefaultFadeTime);
    void StopSongFinal();
    /// Returns the song that is audible, or null.
    const AudioClip* PlayingSong() const;

    /// The music stays off while any stinger lock is held. A new scene scope releases them all.
    void IncreaseStingerStop(float fadeTime = DefaultFadeTime);
    void DecreaseStingerStop();

    /// Loops and scheduled sounds play on sources that their callers own. They are not throttled. Whoever plays one
    /// removes it when it ends.
    AudioSource* CreateAndPlayExternal(SceneObject* owner, AudioTag tag, bool loop);
    void PlayExternal(AudioSource* source, AudioTag tag, bool loop);
    void PlayExternal(AudioSource* source);
    /// `audioTime` is a time of `AudioClock`.
    void PlayScheduledExternal(AudioSource* source, double audioTime);
    void RemoveExternal(AudioSource* source);

    /// Cuts all effects. Runs when a scene has created its scope and when a level is retried.
    void OnSoundScopeChange();

    void OnCreate() override;
    void OnEnable() override { _isDisabled = false; }
    void OnDisable() override { _isDisabled = true; }

private:
    bool CanPlayEffects() const { return _sfxEnabled && !_isDisabled; }
    void StoreSwitches() const;
    bool TryChooseSong();
    void StartSong();
    void AddExternal(AudioSource* source);
    void StopEffects();

    bool _sfxEnabled = true, _musicEnabled = true, _isDisabled = false;
    float _effectsVolume = 1;
    Ref<AudioSource> _sfxSource, _musicSource;
    std::vector<Ref<AudioSource>> _externalSources;
    std::weak_ptr<IScene> _lastMusicChosenScene;
    Asset<AudioClip> _musicClip;
    Tween _fadeTween;
    LockCounter _stingerLock{"Stinger Mute Request Count"};
    int64_t _musicStartedFrameNum = -1;
    Subscription _onSceneScopeCreated;
};
