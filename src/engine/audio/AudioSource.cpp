/*
 * Connects a source's fields and calls to AudioMixer, which does the playing and knows the source
 * by its pointer. Each setter stores its value for the next Play and also passes it on, so a voice
 * that is already playing follows.
 */
#include "engine/audio/AudioMixer.h"

REGISTER_COMPONENT(AudioSource);

double AudioClock::Now() { return AudioMixer::Now(); }

void AudioSource::Describe(Description<AudioSource>& d) {
    d.Base<Component>();
    FIELD(_clip).Optional();
    FIELDS(_volume, _loop);
    d.Field("Mute", &AudioSource::_muted);
    FIELD(_playOnEnable);
}

void AudioSource::OnFieldsChanged() {
    AudioMixer::SetVolume(this, _volume);
    AudioMixer::SetLoop(this, _loop);
    AudioMixer::SetMuted(this, _muted);
}

void AudioSource::SetLoop(bool loop) {
    _loop = loop;
    AudioMixer::SetLoop(this, loop);
}

void AudioSource::SetVolume(float volume) {
    _volume = std::max(volume, 0.f);
    AudioMixer::SetVolume(this, _volume);
}

void AudioSource::SetMute(bool muted) {
    _muted = muted;
    AudioMixer::SetMuted(this, muted);
}

bool AudioSource::CanPlay(const Asset<AudioClip>& clip) const {
    if (clip && IsActiveAndEnabled()) return true;
    EngineLog::Warning(Name() + (clip ? ": a disabled source plays nothing" : ": there is no sound to play"));
    return false;
}

void AudioSource::Play() {
    if (!CanPlay(_clip)) return;
    // Ends the previous main voice, so playing again restarts the sound instead of layering it.
    AudioMixer::Stop(this, AudioMixer::OneShots::Leave);
    AudioMixer::Play({.clip = _clip, .owner = this, .ownerVolume = _volume, .isMuted = _muted, .loop = _loop});
}

void AudioSource::PlayAt(double audioTime) {
    if (!CanPlay(_clip)) return;
    // The current sound lasts until the moment the new one starts, so sounds can be queued back to
    // back on the audio clock.
    AudioMixer::StopAt(this, audioTime);
    AudioMixer::Play(
        {.clip = _clip, .owner = this, .ownerVolume = _volume, .isMuted = _muted, .loop = _loop, .at = audioTime});
}

void AudioSource::PlayOneShot(const Asset<AudioClip>& clip, float volume) {
    // A volume of 0.5 on a source at 0.8 plays at 0.4.
    if (CanPlay(clip))
        AudioMixer::Play({.clip = clip, .owner = this, .volume = volume, .ownerVolume = _volume, .isOneShot = true});
}

void AudioSource::Stop() { AudioMixer::Stop(this, AudioMixer::OneShots::Stop); }
bool AudioSource::IsPlaying() const { return AudioMixer::IsPlaying(this); }

void AudioSource::OnEnable() {
    if (_playOnEnable && _clip) Play();
}
// Ends the one-shots too, so nothing is left playing for a disabled source.
void AudioSource::OnDisable() { Stop(); }
