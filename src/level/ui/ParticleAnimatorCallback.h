#pragma once

#include "engine/core/SceneObject.h"

class ParticleSystem;

/// Lets an animation clip play an effect.
class ParticleAnimatorCallback final : public Component {
public:
    static void Describe(Description<ParticleAnimatorCallback>& d);

    Ref<ParticleSystem> Particle;

    void Play();
    /// Stops emitting. Pass 1 to also remove the live particles.
    void Stop(int clear);
};
