#pragma once

#include "engine/core/SceneObject.h"

class ParticleSystem;

/// Lets the animation of the pointing hand show a ripple where the finger touches.
class TutorialHandEventController final : public Component {
public:
    static void Describe(Description<TutorialHandEventController>& d);

    Ref<ParticleSystem> TouchParticle;

    void PlayTouchParticle();
};
