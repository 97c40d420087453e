#pragma once

#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"

// Both components sit beside the animator of an episode's lock. No template uses them at present.

/// Lets a clip play the lock's rattle with the event "PlayShakeSound".
class UnlockAnimationController final : public Component {
public:
    static void Describe(Description<UnlockAnimationController>& d);
    void PlayShakeSound();
};

/// Plays one of three idle states at random whenever the animator enters the state "Hub".
class UnlockAnimationStateMachineBehaviour final : public Component {
public:
    static void Describe(Description<UnlockAnimationStateMachineBehaviour>&) {}
    void OnCreate() override;

private:
    Subscription _stateEntered;
};
