/*
 * Starts the requested state from its beginning. The animator is enabled first, because
 * ResetAnimator leaves it off.
 */
#include "items/planes/PlaneMachineItemAnimationController.h"

REGISTER_COMPONENT(PlaneMachineItemAnimationController);

void PlaneMachineItemAnimationController::Describe(Description<PlaneMachineItemAnimationController>& d) {
    FIELD(_animator);
}

void PlaneMachineItemAnimationController::Play(StateId state) {
    _animator->SetEnabled(true);
    _animator->PlayAt(state, 0);
}
