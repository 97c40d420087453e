#pragma once

#include "engine/core/SceneObject.h"

class Animator;
class ParticleSystem;

/// A clapperboard that slides in from the left, claps, and leaves to the right. No flow of the game shows it at
/// present.
class NextSetAction final : public Component {
public:
    static constexpr const char* TemplatePath = "UI/TaskDialog/NextSetAction";
    static void Describe(Description<NextSetAction>& d);

    /// Start it on this component. It locks the input while it runs, and destroys the object at its end.
    Routine PlayAnimation();

private:
    Ref<Animator> _animator;
    Ref<SceneObject> _clapper;  // its scale is half its width, which tells when it is off the screen
    Ref<ParticleSystem> _glowParticle, _trailParticle, _collectParticle;
};
