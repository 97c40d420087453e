/*
 * Exposes PlayBackdropFlash through METHOD and forwards it to the combo, which owns the gradient
 * and its tween.
 */
#include "items/combos/DoubleMagnetAnimationController.h"

#include "items/combos/DoubleMagnetComboItem.h"

REGISTER_COMPONENT(DoubleMagnetAnimationController);

void DoubleMagnetAnimationController::Describe(Description<DoubleMagnetAnimationController>& d) {
    FIELD(_doubleMagnetComboItem);
    METHOD(PlayBackdropFlash);
}

void DoubleMagnetAnimationController::PlayBackdropFlash() { _doubleMagnetComboItem->PlayBackdropFlash(); }
