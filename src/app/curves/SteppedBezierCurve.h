#pragma once

#include "app/curves/PathFollower.h"

/// Travels along a Bezier curve cut into straight pieces.
class SteppedBezierCurve : public PathFollower {
public:
    SteppedBezierCurve(Vec3 from, Vec3 control1, Vec3 control2, Vec3 to, int stepCount);
    SteppedBezierCurve(Vec3 from, Vec3 control1, Vec3 to, int stepCount);
    using PathFollower::PathFollower;
};
