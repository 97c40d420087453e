/*
 * Plays an airplane's clips on an animator that is enabled just for them, and undoes them by
 * disabling it and putting back the two sprites that were remembered at creation.
 */
#include "items/planes/PlaneAirplaneAnimationController.h"

REGISTER_COMPONENT(PlaneAirplaneAnimationController);

void PlaneAirplaneAnimationController::Describe(Description<PlaneAirplaneAnimationController>& d) {
    FIELDS(_animator, _planeSpriteRenderer, _propellerSpriteRenderer);
}

void PlaneAirplaneAnimationController::OnCreate() {
    _initialPlaneSprite = _planeSpriteRenderer->GetSprite();
    _initialPropellerSprite = _propellerSpriteRenderer->GetSprite();
}

// Each jolt of an airplane in the formation calls this again, so the clip starts at 0 every time.
void PlaneAirplaneAnimationController::PlayLaunchAnimation() {
    _animator->SetEnabled(true);
    _animator->PlayAt("LaunchAnimation", 0);
}
void PlaneAirplaneAnimationController::PlayDelayedLaunchAnimation() {
    _animator->SetEnabled(true);
    _animator->PlayAt("DelayedLaunchAnimation", 0);
}
void PlaneAirplaneAnimationController::PlayLoopAnimation() {
    _animator->SetEnabled(true);
    _animator->Play("LoopAnimation");
}

void PlaneAirplaneAnimationController::ResetAnimator() {
    // The animator goes off first, so that it can't write over the sprites put back below.
    _animator->SetEnabled(false);
    _propellerSpriteRenderer->SetEnabled(true);
    _planeSpriteRenderer->SetSprite(_initialPlaneSprite);
    _propellerSpriteRenderer->SetSprite(_initialPropellerSprite);
}
