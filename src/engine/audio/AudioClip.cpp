#include "engine/audio/Audio.h"
#include "engine/audio/AudioDecoder.h"

const bool AudioClip::isRegistered = (AssetStore::RegisterKind(typeid(AudioClip), Load), true);

std::shared_ptr<AssetObject> AudioClip::Load(const std::string& path) {
    const auto content = SoundFile::Read(path);
    if (!content) return nullptr;
    AudioSamples header;
    if (!header.ReadHeader(*content)) {
        EngineLog::ErrorOnce(path + " is no sound that can be played");
        return nullptr;
    }
    auto clip = std::make_shared<AudioClip>();
    clip->_file = std::make_shared<SoundFile>(path);
    clip->_length = header.Seconds();
    return clip;
}

void AudioClip::Preload() { AudioDecoder::Preload(_file); }

void AudioClip::LoadSamples() { _file->Decode(); }
