#pragma once

#include "engine/core/Ref.h"

class AudioSource;
class SceneObject;
enum class AudioTag;

/// A sound that its owner can cut short. It plays on an audio source that is added on first use and removed by `Stop`.
class OwnedSound {
public:
    void Play(SceneObject& owner, AudioTag tag) { Start(owner, tag, false); }
    void PlayLoop(SceneObject& owner, AudioTag tag) { Start(owner, tag, true); }
    /// The owner also calls this from its `OnDestroy`.
    void Stop();
    bool IsStarted() const { return _source != nullptr; }

private:
    void Start(SceneObject& owner, AudioTag tag, bool loop);

    AudioSource* _source = nullptr;  // a component of the owner
};
