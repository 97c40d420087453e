/*
 * Turns game events into mood requests for the registered controllers. Each event goes through
 * SetTargetMood, which a tutorial shuts off by clearing _moodOverridable, so a win or loss during
 * it is dropped rather than kept for later.
 */
#include "items/character/CharacterAnimationService.h"

#include "board/StateService.h"
#include "board/goals/LevelMoveService.h"
#include "items/character/CharacterAnimationControllerBase.h"

using Controller = CharacterAnimationControllerBase;

void CharacterAnimationService::Register(Controller* controller) { _registeredControllers.emplace_back(controller); }
void CharacterAnimationService::Deregister(Controller* controller) {
    // Also prunes entries whose Ref has become empty.
    std::erase_if(_registeredControllers,
                  [controller](const Ref<Controller>& registered) { return !registered || registered == controller; });
}

void CharacterAnimationService::SetTargetMood(int mood) {
    if (!_moodOverridable) return;
    for (const Ref<Controller>& controller : _registeredControllers)
        if (controller) controller->SetTargetMood(mood);
}

void CharacterAnimationService::OnLevelRetry() { SetTargetMood(Controller::MoodDefault); }
void CharacterAnimationService::OnLevelWon() { SetTargetMood(Controller::MoodCheer); }
void CharacterAnimationService::OnLevelLost() { SetTargetMood(Controller::MoodWorried); }
void CharacterAnimationService::OnEgoPurchase() { SetTargetMood(Controller::MoodDefault); }

void CharacterAnimationService::OnCriticalMoveCountLeft() {
    if (!StateService::Instance().LevelWinFlowStarted) SetTargetMood(Controller::MoodWorried);
}
void CharacterAnimationService::OnComboLaunched() {
    // With 4 moves left a combo makes the characters happy; with 3 it leaves the worried mood
    // alone.
    if (LevelMoveService::Instance().MovesLeft() > CriticalMoveCount) SetTargetMood(Controller::MoodHappy);
}

void CharacterAnimationService::OnTutorialStarted() {
    SetTargetMood(Controller::MoodInfinitelyHappy);
    // Cleared only after the request above, which would otherwise be ignored; OnTutorialEnded and
    // Destroy set it before their request for the same reason.
    _moodOverridable = false;
}
void CharacterAnimationService::OnTutorialEnded() {
    _moodOverridable = true;
    SetTargetMood(Controller::MoodIdle);
}

void CharacterAnimationService::Destroy() {
    _moodOverridable = true;
    SetTargetMood(Controller::MoodDefault);
}
