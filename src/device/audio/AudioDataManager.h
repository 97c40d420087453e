#pragma once

#include "device/audio/AudioCatalogue.h"

/// Holds the audio catalogue for the whole run and keeps its clips loaded.
class AudioDataManager final : public ApplicationScoped<AudioDataManager> {
public:
    /// Returns the tag's resource, loaded if its scope is alive. Returns null for `None`.
    static AudioResource* GetAudioClipFromTag(AudioTag tag);
    /// Loads the clips of all living scopes and unloads the others.
    static void ScopeChanged();

private:
    AudioCatalogue _audioFiles;
};
