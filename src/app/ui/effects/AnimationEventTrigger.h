#pragma once

#include "engine/assets/Template.h"

class ParticleController;

/// Lets clips start effects and run actions. Entries that are not in the lists are ignored.
class AnimationEventTrigger final : public Component {
public:
    static void Describe(Description<AnimationEventTrigger>& d);

    std::vector<Ref<ParticleController>> Particles;
    std::vector<BoundCall> Actions;

    void TriggerParticle(int index);
    void StopParticle(int index);  // also removes the live particles
    void StopEmitting(int index);
    void TriggerAction(int index);
};
