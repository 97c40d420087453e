/*
 * Sets the object's horizontal scale to 1 or -1 by a random draw whenever RotateRandomly runs; the
 * vertical scale stays 1.
 */
#include "items/specials/MagnetRayReachAnimationCallbackController.h"

#include "engine/util/Random.h"

REGISTER_COMPONENT(MagnetRayReachAnimationCallbackController);

void MagnetRayReachAnimationCallbackController::Describe(Description<MagnetRayReachAnimationCallbackController>& d) {
    METHOD(RotateRandomly);
}

void MagnetRayReachAnimationCallbackController::RotateRandomly() {
    Object()->SetLocalScale({Random::Integer(0, 2) == 0 ? 1.f : -1.f, 1});
}
