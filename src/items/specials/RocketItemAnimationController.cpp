/*
 * Plays the prelevel creation state, which both orientations share, then sets the trigger for the
 * given one. Item tells the settling base class which rocket is being animated.
 */
#include "items/specials/RocketItemAnimationController.h"

#include "items/specials/RocketItem.h"

REGISTER_COMPONENT(RocketItemAnimationController);

void RocketItemAnimationController::Describe(Description<RocketItemAnimationController>& d) {
    d.Base<SettlingAnimationController>();
    FIELD(_rocketItem);
}

const ItemBase& RocketItemAnimationController::Item() const { return *_rocketItem; }

void RocketItemAnimationController::PlayCreationAnimationFromPrelevel(bool isVertical) {
    Play("CreationFromPrelevel");
    _animator->SetTrigger(isVertical ? "PrelevelVertical" : "PrelevelHorizontal");
}
