#include "home/CharacterAnimationControllerMainScene.h"

REGISTER_COMPONENT(CharacterAnimationControllerMainScene);

void CharacterAnimationControllerMainScene::SetNextAnimationState() {
    if (CurrentMood != MoodIdle) {
        CurrentMood = MoodIdle;
        CurrentState = StateStart;
    } else if (CurrentState == StateStart) {
        CurrentState = StateLoop;
    }
}
