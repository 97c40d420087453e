#pragma once

#include "engine/core/SceneObject.h"

class ParticleSystem;

/// Lets a clip start particles with the event "PlayParticle" and an index. It stands on the animator's object.
class ParticleTriggerController final : public Component {
public:
    static void Describe(Description<ParticleTriggerController>& d);
    void PlayParticle(int index);

private:
    std::vector<Ref<ParticleSystem>> _particles;
};

/// The same for groups of particle systems.
class ParticleGroupTriggerController final : public Component {
public:
    struct ParticleHolder {
        static void Describe(Description<ParticleHolder>& d);
        std::vector<Ref<::ParticleSystem>> ParticleSystem;
    };

    static void Describe(Description<ParticleGroupTriggerController>& d);
    void PlayParticle(int index);

private:
    std::vector<ParticleHolder> _particles;
};
