#pragma once

#include "engine/assets/Template.h"

class ParticleController;

/// Lets clips start effects and run actions. What is not in the lists is passed over.
class AnimationEventTrigger final : public Component {
public:
    static void Describe(Description<AnimationEventTrigger>& d);

    std::vector<Ref<ParticleController>> Particles;
    std::vector<BoundCall> Actions;

    void TriggerParticle(int index);
    void StopParticle(int index);  // and clears what flies
    void StopEmitting(int index);
    void TriggerAction(int index);
};
