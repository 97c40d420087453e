/*
 * Lets a backdrop flash be started by the name PlayBackdropFlash, by passing the call on to the
 * combo item that the registered field refers to.
 */
#include "items/specials/DoubleMagnetAnimationController.h"

#include "items/specials/DoubleMagnetComboItem.h"

REGISTER_COMPONENT(DoubleMagnetAnimationController);

void DoubleMagnetAnimationController::Describe(Description<DoubleMagnetAnimationController>& d) {
    d.Field("DoubleMagnetComboItem", &DoubleMagnetAnimationController::_doubleMagnetComboItem);
    d.Method("PlayBackdropFlash", &DoubleMagnetAnimationController::PlayBackdropFlash);
}

void DoubleMagnetAnimationController::PlayBackdropFlash() { _doubleMagnetComboItem->PlayBackdropFlash(); }
