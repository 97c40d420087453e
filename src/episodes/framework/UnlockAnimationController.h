#pragma once

#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"

/// Sits beside the animator of a lock, such as the party button's. A clip plays the lock's rattle with the event
/// "PlayShakeSound".
class UnlockAnimationController final : public Component {
public:
    static void Describe(Description<UnlockAnimationController>& d);
    void PlayShakeSound();
};

/// For the animator of an episode's lock: plays one of three idle states at random whenever it enters the state "Hub".
/// No template uses it at present.
class UnlockAnimationStateMachineBehaviour final : public Component {
public:
    static void Describe(Description<UnlockAnimationStateMachineBehaviour>&) {}
    void OnCreate() override;

private:
    Subscription _stateEntered;
};
