#pragma once

#include "engine/animation/Curve.h"
#include "engine/assets/Asset.h"

/// Curves shared by animations that are written in code.
class AnimationCurvesObject final : public DataAsset {
public:
    static void Describe(Description<AnimationCurvesObject>& d);
    Curve CubeCollectAnimationCurve;
};
