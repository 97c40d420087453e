#include "items/combos/DoubleBombAnimationController.h"

#include "items/combos/DoubleBombComboItem.h"

REGISTER_COMPONENT(DoubleBombAnimationController);

void DoubleBombAnimationController::Describe(Description<DoubleBombAnimationController>& d) {
    d.Field("Item", &DoubleBombAnimationController::_item);
    d.Field("Animator", &DoubleBombAnimationController::_animator);
    d.Method("StopSparks", &DoubleBombAnimationController::StopSparks);
}

void DoubleBombAnimationController::PlayActivateAnimation() {
    _animator->SetEnabled(true);
    _animator->PlayAt("Activate", 0);
}

void DoubleBombAnimationController::StopSparks() { _item->StopSparks(); }
