/*
 * Plays sounds on one audio source, which later starts reuse until `Stop` destroys it.
 */
#include "items/obstacles/OwnedSound.h"

#include "device/AudioService.h"

void OwnedSound::Start(SceneObject& owner, AudioTag tag, bool loop) {
    if (!_source) _source = owner.AddComponent<AudioSource>();
    AudioService::Instance().PlayExternal(_source, tag, loop);
}

void OwnedSound::Stop() {
    // Clearing the pointer first makes a second `Stop` do nothing.
    AudioSource* const source = std::exchange(_source, nullptr);
    if (!source) return;
    if (AudioService* const audio = AudioService::Find()) audio->RemoveExternal(source);
    Destroy(source);
}
