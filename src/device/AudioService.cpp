#include "device/AudioService.h"

#include "app/log/LogManager.h"
#include "app/scene/SceneManager.h"
#include "board/loading/LevelDataService.h"
#include "data/stores/GeneralDao.h"
#include "device/audio/AudioDataManager.h"

REGISTER_COMPONENT(AudioService);

// Bits of the stored state.
static constexpr int MusicStatePersistId = 1, SfxStatePersistId = 2;

void AudioService::OnCreate() {
    RegisterSelf();
    _sfxSource = Object()->AddComponent<AudioSource>();
    _musicSource = Object()->AddComponent<AudioSource>();
    if (SceneManager* const scenes = SceneManager::Find())
        _onSceneScopeCreated = scenes->OnSceneScopeCreated.Subscribe([this] { OnSoundScopeChange(); });
}

void AudioService::Initialize() {
    const int state = GeneralDao::Instance().AudioState();
    _musicEnabled = state & MusicStatePersistId;
    _sfxEnabled = state & SfxStatePersistId;
    AudioDataManager::ScopeChanged();  // the clips are decoded behind the loading screen
}

void AudioService::Destroy() {
    StopEffects();
    _fadeTween.Kill();
    if (_musicSource) _musicSource->Stop();
}

void AudioService::OnSoundScopeChange() {
    AudioDataManager::ScopeChanged();
    StopEffects();
    _effectsVolume = 1;
    _stingerLock.Clear();
}

// ---- switches ----

void AudioService::SetSfxEnabled(bool enabled) {
    _sfxEnabled = enabled;
    StoreSwitches();
    for (const Ref<AudioSource>& source : _externalSources)
        if (source) source->SetMute(!enabled);
}

void AudioService::SetMusicEnabled(bool enabled) {
    _musicEnabled = enabled;
    StoreSwitches();
    enabled ? PlaySong() : StopSong();
}

void AudioService::StoreSwitches() const {
    GeneralDao::Instance().SetAudioState((_musicEnabled ? MusicStatePersistId : 0) |
                                         (_sfxEnabled ? SfxStatePersistId : 0));
}

// ---- effects ----

/// Logs a warning and returns null if the tag has no entry.
static AudioResource* FindResource(AudioTag tag) {
    AudioResource* const resource = AudioDataManager::GetAudioClipFromTag(tag);
    if (!resource) LogManager::LogWarning(LogTag::Audio, Format("Audio tag not found: {0}", EnumName(tag)));
    return resource;
}

static bool IsThrottled(const AudioResource& resource, const AudioClip& clip, AudioPlayMode mode, float amount) {
    const double seconds = Time::Real() - resource.LastPlayingTime;
    switch (mode) {
        case AudioPlayMode::Time: return seconds <= amount;
        case AudioPlayMode::Frame: return float(Time::Frame() - resource.LastFrameCount) <= amount;
        case AudioPlayMode::Single: return seconds < clip.Length();
        case AudioPlayMode::Multiple: break;
    }
    return false;
}

void AudioService::Play(AudioTag tag, AudioPlayMode mode, float amount) {
    if (!CanPlayEffects()) return;
    AudioResource* const resource = FindResource(tag);
    if (!resource) return;
    const Asset<AudioClip> clip = resource->GetAudioClip();
    if (!clip)
        return LogManager::LogWarning(LogTag::Audio,
                                      Format("Clip of audio resource not found: Tag:{0}", EnumName(tag)));
    if (IsThrottled(*resource, *clip, mode, amount)) return;

    resource->LastPlayingTime = Time::Real();
    resource->LastFrameCount = Time::Frame();
    _sfxSource->PlayOneShot(clip, _effectsVolume);
    resource->AudioPlayed();
    OnPlayed.Raise(tag, *clip);
}

float AudioService::GetLength(AudioTag tag) const {
    const AudioResource* const resource = FindResource(tag);
    return resource ? float(resource->Length()) : 0;
}

void AudioService::StopEffects() {
    if (_sfxSource) _sfxSource->Stop();
    for (const Ref<AudioSource>& source : std::exchange(_externalSources, {}))
        if (source) source->Stop();
}

// ---- sources of other objects ----

AudioSource* AudioService::CreateAndPlayExternal(SceneObject* owner, AudioTag tag, bool loop) {
    AudioSource* const source = owner->AddComponent<AudioSource>();
    PlayExternal(source, tag, loop);
    return source;
}

void AudioService::PlayExternal(AudioSource* source, AudioTag tag, bool loop) {
    AudioResource* const resource = FindResource(tag);
    if (!resource) return;
    source->SetLoop(loop);
    source->SetClip(resource->GetAudioClip());
    PlayExternal(source);
}

void AudioService::PlayExternal(AudioSource* source) {
    if (!CanPlayEffects()) return;
    AddExternal(source);
    source->Play();
}

void AudioService::PlayScheduledExternal(AudioSource* source, double audioTime) {
    if (!CanPlayEffects()) return;
    AddExternal(source);
    source->PlayAt(audioTime);
}

void AudioService::AddExternal(AudioSource* source) {
    std::erase_if(_externalSources, [&](const Ref<AudioSource>& other) { return !other || other.Get() == source; });
    _externalSources.emplace_back(source);
    source->SetMute(false);  // it is still muted if it was removed while effects were off
}

void AudioService::RemoveExternal(AudioSource* source) {
    if (source) source->Stop();
    std::erase_if(_externalSources, [&](const Ref<AudioSource>& other) { return other.Get() == source; });
}

// ---- music ----

static AudioTag SongOf(SceneManager::SceneEnum scene) {
    if (scene == SceneManager::SceneEnum::MainScene) return AudioTag::Music_MainScreen;
    if (scene != SceneManager::SceneEnum::GamePlayScene) return AudioTag::None;
    const bool isRescue = LevelDataService::Instance().LevelType == LevelType::Rescue;
    return isRescue ? AudioTag::Music_Rescue_Level : AudioTag::Music_GameplayScreen;
}

/// Chooses once per scene, so that a retry keeps its song and the next level gets the other one.
bool AudioService::TryChooseSong() {
    const SceneManager* const scenes = SceneManager::Find();
    if (!scenes || !scenes->ActiveScene) return false;
    if (scenes->ActiveScene != _lastMusicChosenScene.lock()) {
        AudioResource* const resource = AudioDataManager::GetAudioClipFromTag(SongOf(scenes->ActiveSceneEnum));
        if (!resource) return false;
        _musicClip = resource->GetAudioClip();
        resource->AudioPlayed();
        _lastMusicChosenScene = scenes->ActiveScene;
    }
    return bool(_musicClip);
}

void AudioService::PlaySong() {
    if (_isDisabled || !_musicEnabled || _stingerLock.IsLocked()) return StopSong();
    if (!TryChooseSong()) return;
    if (_musicSource->Clip() && _musicSource->Clip() != _musicClip) return StopSong([this] { StartSong(); });
    StartSong();
}

void AudioService::StartSong() {
    _musicSource->SetClip(_musicClip);
    if (_isDisabled || !_musicEnabled) return;
    _fadeTween.Kill();
    _musicSource->SetEnabled(true);
    _musicSource->SetVolume(1);
    _musicSource->SetLoop(true);
    _musicSource->Play();
    _musicStartedFrameNum = Time::Frame();
}

void AudioService::StopSong(std::function<void()> afterStop, float fadeTime) {
    const auto stop = [this, afterStop = std::move(afterStop)] {
        _musicSource->SetEnabled(false);
        if (afterStop) afterStop();
    };
    // A fade that ran on could start the next song in the middle of a stinger.
    _fadeTween.Kill();
    if (!_musicSource->Clip() || fadeTime <= 0) return stop();
    _fadeTween = VolumeTo(_musicSource.Get(), 0, fadeTime).OnComplete(stop);
}

void AudioService::StopSongFinal() {
    StopSong([this] {
        const Asset<AudioClip> clip = _musicSource->Clip();
        _musicSource->SetClip(nullptr);
        if (clip) LogManager::LogInfo(LogTag::Audio, "Clear music: " + std::string(clip->Name()));
    });
}

const AudioClip* AudioService::PlayingSong() const {
    return _musicSource->IsPlaying() ? _musicSource->Clip().Get() : nullptr;
}

void AudioService::IncreaseStingerStop(float fadeTime) {
    _stingerLock.Increase();
    StopSong({}, _musicStartedFrameNum == Time::Frame() ? 0 : fadeTime);
}

void AudioService::DecreaseStingerStop() {
    _stingerLock.Decrease();
    PlaySong();
}
