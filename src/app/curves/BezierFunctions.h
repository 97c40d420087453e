#pragma once

#include <vector>

#include "engine/util/Math.h"

/// Points on Bezier curves in the plane; their z is 0.
class BezierFunctions {
public:
    static Vec3 GetQuadraticBezierPosition(Vec3 from, Vec3 control, Vec3 to, float t);
    static Vec3 GetCubicBezierPosition(Vec3 from, Vec3 control1, Vec3 control2, Vec3 to, float t);

    /// Returns at least two points; the end points keep their z. The last segment is about twice as long as the others.
    static std::vector<Vec3> GetBezierPoints(Vec3 from, Vec3 control1, Vec3 control2, Vec3 to, int stepCount);
    static std::vector<Vec3> GetBezierPoints(Vec3 from, Vec3 control, Vec3 to, int stepCount);
};
