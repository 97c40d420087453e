/*
 * Looks up tags in the one shared catalogue and has resources check their scope, one at each
 * lookup and all when scopes change.
 */
#include "device/audio/AudioDataManager.h"

AudioResource* AudioDataManager::GetAudioClipFromTag(AudioTag tag) {
    const AudioCatalogue::Resources& resources = Instance()._audioFiles.All();
    const auto found = resources.find(tag);
    if (found == resources.end()) return nullptr;
    found->second->CheckScope();
    return found->second.get();
}

void AudioDataManager::ScopeChanged() {
    for (const auto& [tag, resource] : Instance()._audioFiles.All()) resource->CheckScope();
}
