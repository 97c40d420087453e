#pragma once

#include "engine/core/Event.h"
#include "items/character/CharacterAnimationControllerBase.h"

/// Sits beside a character's animator and, whenever that enters the hub state, plays what the controller wants next.
class CharacterStateMachineBehaviour final : public Component {
public:
    static constexpr StateId Hub = "Hub";

    static void Describe(Description<CharacterStateMachineBehaviour>&) {}
    void OnCreate() override;

private:
    Subscription _stateEntered;
};
