#pragma once

#include "app/NotBuiltYet.h"
#include "engine/core/SceneObject.h"

/// Moods and moves of the home scene's character.
class CharacterAnimationControllerMainScene final : public Component {
public:
    static void Describe(Description<CharacterAnimationControllerMainScene>&) { NOT_BUILT_YET("moods of the home scene's character"); }

    int CurrentMood = 0, TargetMood = 0;
    int CurrentState = 0;
    int MoodVariant = 0, StateVariant = 0;
    int LoopCounter = 0;
};
