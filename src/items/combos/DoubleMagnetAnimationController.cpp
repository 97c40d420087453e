#include "items/combos/DoubleMagnetAnimationController.h"

#include "items/combos/DoubleMagnetComboItem.h"

REGISTER_COMPONENT(DoubleMagnetAnimationController);

void DoubleMagnetAnimationController::Describe(Description<DoubleMagnetAnimationController>& d) {
    d.Field("DoubleMagnetComboItem", &DoubleMagnetAnimationController::_doubleMagnetComboItem);
    d.Method("PlayBackdropFlash", &DoubleMagnetAnimationController::PlayBackdropFlash);
}

void DoubleMagnetAnimationController::PlayBackdropFlash() { _doubleMagnetComboItem->PlayBackdropFlash(); }
