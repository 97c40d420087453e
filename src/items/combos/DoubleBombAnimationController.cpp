/*
 * Starts the double bomb's clips and hands the StopSparks call, exposed through METHOD, back to
 * the item.
 */
#include "items/combos/DoubleBombAnimationController.h"

#include "items/combos/DoubleBombComboItem.h"

REGISTER_COMPONENT(DoubleBombAnimationController);

void DoubleBombAnimationController::Describe(Description<DoubleBombAnimationController>& d) {
    FIELDS(_item, _animator);
    METHOD(StopSparks);
}

void DoubleBombAnimationController::PlayActivateAnimation() {
    // ResetAnimator leaves the animator disabled after a recycle, so it is enabled before the clip
    // starts.
    _animator->SetEnabled(true);
    _animator->PlayAt("Activate", 0);
}

void DoubleBombAnimationController::StopSparks() { _item->StopSparks(); }
