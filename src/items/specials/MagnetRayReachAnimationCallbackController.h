#pragma once

#include "engine/core/SceneObject.h"

/// Mirrors the crackling on a cube now and then, so that no two look alike.
class MagnetRayReachAnimationCallbackController final : public Component {
public:
    static void Describe(Description<MagnetRayReachAnimationCallbackController>& d);
    void RotateRandomly();
};
