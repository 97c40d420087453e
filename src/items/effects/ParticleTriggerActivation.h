#pragma once

#include "engine/particles/ParticleSystem.h"

/// Lets animation clips start and stop particles.
class ParticleTriggerActivation final : public Component {
public:
    static void Describe(Description<ParticleTriggerActivation>& d);
    /// 1 plays them, anything else stops them.
    void Play(int value);

private:
    std::vector<Ref<ParticleSystem>> _particles;
};
