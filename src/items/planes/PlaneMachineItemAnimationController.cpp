#include "items/planes/PlaneMachineItemAnimationController.h"

REGISTER_COMPONENT(PlaneMachineItemAnimationController);

void PlaneMachineItemAnimationController::Describe(Description<PlaneMachineItemAnimationController>& d) {
    FIELDS(_animator, _machine);
}

void PlaneMachineItemAnimationController::Play(StateId state) {
    _animator->SetEnabled(true);
    _animator->PlayAt(state, 0);
}

void PlaneMachineItemAnimationController::ResetAnimator() {
    _animator->SetEnabled(false);
    _machine->SetLocalPosition(Vec3());
    _machine->SetLocalRotation(0);
    _machine->SetLocalScale(1);
}
