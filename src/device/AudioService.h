#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "device/AudioTag.h"
#include "engine/audio/Audio.h"

/// What happens to a sound that was played a moment ago; `amount` is the parameter.
enum class AudioPlayMode {
    Multiple,  // sounds again
    Single,    // is left out until it has ended
    Frame,     // ... for so many frames more than this one
    Time,      // ... for so many seconds
};

/// The one place that makes sound: effects by tag, the music of the scene, and sources that other objects own.
class AudioService final : public Component, public ApplicationScoped<AudioService> {
public:
    static void Describe(Description<AudioService>&) {}

    void Initialize();
    void OnCreate() override { RegisterSelf(); }

    /// Seconds; for sounds that must end with a movement.
    float GetLength(AudioTag tag) const { return 0; }
    void Play(AudioTag tag, AudioPlayMode mode = AudioPlayMode::Frame, float amount = 0) {}

    /// The player's switches, kept on the device.
    bool SfxEnabled() const { return _sfxEnabled; }
    void SetSfxEnabled(bool enabled);
    bool MusicEnabled() const { return _musicEnabled; }
    void SetMusicEnabled(bool enabled);

    void PlaySong() {}
    void StopSong(std::function<void()> afterStop = {}, float fadeTime = 0.4f) {
        if (afterStop) afterStop();
    }
    void StopSongFinal() {}
    /// The music is off while a stinger holds this.
    void IncreaseStingerStop(float fadeTime = 0.4f) {}
    void DecreaseStingerStop() {}

    /// Loops and scheduled sounds on sources of their owners. Whoever plays one removes it when it ends.
    AudioSource* CreateAndPlayExternal(SceneObject* owner, AudioTag tag, bool loop) {
        return owner->AddComponent<AudioSource>();
    }
    void PlayExternal(AudioSource* source, AudioTag tag, bool loop) {}
    void PlayExternal(AudioSource* source) {}
    void PlayScheduledExternal(AudioSource* source, double audioTime) {}
    void RemoveExternal(AudioSource* source) {}

    /// A scene has created its scope, or a level is tried again: what sounds is cut.
    void OnSoundScopeChange() {}

private:
    void StoreSwitches() const;

    bool _sfxEnabled = true, _musicEnabled = true;
};
