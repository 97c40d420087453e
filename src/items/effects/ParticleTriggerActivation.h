#pragma once

#include "engine/particles/ParticleSystem.h"

/// Lets animation clips start and stop particles.
class ParticleTriggerActivation final : public Component {
public:
    static void Describe(Description<ParticleTriggerActivation>& d);
    /// Pass 1 to play the particles, anything else to stop them.
    void Play(int value);

private:
    std::vector<Ref<ParticleSystem>> _particles;
};
