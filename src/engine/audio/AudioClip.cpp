#include "engine/audio/Audio.h"
#include "engine/audio/AudioSamples.h"
#include "engine/platform/Files.h"

static std::optional<std::string> ReadFile(const std::string& path) {
    for (const char* ending : {".ogg", ".wav"})
        if (auto content = Files::Read(Files::PackagedFolder() + "/" + path + ending)) return content;
    return {};
}

const bool AudioClip::isRegistered = (AssetStore::RegisterKind(typeid(AudioClip), Load), true);

std::shared_ptr<AssetObject> AudioClip::Load(const std::string& path) {
    const auto content = ReadFile(path);
    if (!content) return nullptr;
    AudioSamples header;
    if (!header.ReadHeader(*content)) {
        EngineLog::ErrorOnce(path + " is no sound that can be played");
        return nullptr;
    }
    auto clip = std::make_shared<AudioClip>();
    clip->_length = header.Seconds();
    return clip;
}

void AudioClip::LoadSamples() {
    if (_samples) return;
    _samples = AudioSamples::Decode(ReadFile(Path()).value_or(""));
    if (!_samples) EngineLog::ErrorOnce(Path() + " can't be decoded and stays silent");
}
