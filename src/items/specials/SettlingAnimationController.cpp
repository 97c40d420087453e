#include "items/specials/SettlingAnimationController.h"

#include "items/ItemBase.h"

static constexpr StateId PlayLoopFlag = "PlayLoop", LoopOverFlag = "LoopOver";
static constexpr int SettlingRounds = 3;

void SettlingAnimationController::Describe(Description<SettlingAnimationController>& d) {
    FIELD(_animator);
    METHOD(DecreaseLoopCounter);
}

void SettlingAnimationController::Play(StateId state) {
    _animator->SetEnabled(true);
    _animator->PlayAt(state, 0);
}

void SettlingAnimationController::PlayUntilFall(StateId state) {
    _fallStarted = Item().ItemFall->OnFallStarted.Subscribe([this] { _animator->SetBool(PlayLoopFlag, true); });
    Play(state);
}

void SettlingAnimationController::DecreaseLoopCounter() {
    if (Item().ItemFall->IsFalling() || --_roundsLeft != 0) return;
    _animator->SetBool(LoopOverFlag, true);
    _fallStarted = {};
}

void SettlingAnimationController::ResetSettling() {
    _fallStarted = {};
    _roundsLeft = SettlingRounds;
    _animator->SetBool(PlayLoopFlag, false);
    _animator->SetBool(LoopOverFlag, false);
    _animator->SetEnabled(false);
}
