#include "device/AudioService.h"

#include "data/stores/GeneralDao.h"

REGISTER_COMPONENT(AudioService);

static constexpr int MusicOn = 1, SfxOn = 2;  // bits of what is stored

void AudioService::Initialize() {
    const int state = GeneralDao::Instance().AudioState();
    _musicEnabled = state & MusicOn;
    _sfxEnabled = state & SfxOn;
    NOT_BUILT_YET("sound effects and music");
}

void AudioService::SetSfxEnabled(bool enabled) {
    _sfxEnabled = enabled;
    StoreSwitches();
}

void AudioService::SetMusicEnabled(bool enabled) {
    _musicEnabled = enabled;
    StoreSwitches();
}

void AudioService::StoreSwitches() const {
    GeneralDao::Instance().SetAudioState((_musicEnabled ? MusicOn : 0) | (_sfxEnabled ? SfxOn : 0));
}
