#include "app/curves/BezierFunctions.h"

Vec3 BezierFunctions::GetQuadraticBezierPosition(Vec3 from, Vec3 control, Vec3 to, float t) {
    const float u = 1 - t;
    return Vec3(from.XY() * (u * u) + control.XY() * (2 * t * u) + to.XY() * (t * t));
}

Vec3 BezierFunctions::GetCubicBezierPosition(Vec3 from, Vec3 control1, Vec3 control2, Vec3 to, float t) {
    const float u = 1 - t;
    return Vec3(from.XY() * (u * u * u) + control1.XY() * (3 * t * u * u) + control2.XY() * (3 * t * t * u) +
                to.XY() * (t * t * t));
}

template <class Curve> static std::vector<Vec3> Sample(Vec3 from, Vec3 to, int stepCount, Curve curve) {
    std::vector<Vec3> points{from};
    for (int i = 1; i < stepCount - 1; ++i) points.push_back(curve(float(i) / float(stepCount)));
    points.push_back(to);
    return points;
}

std::vector<Vec3> BezierFunctions::GetBezierPoints(Vec3 from, Vec3 control1, Vec3 control2, Vec3 to, int stepCount) {
    return Sample(from, to, stepCount,
                  [&](float t) { return GetCubicBezierPosition(from, control1, control2, to, t); });
}
std::vector<Vec3> BezierFunctions::GetBezierPoints(Vec3 from, Vec3 control, Vec3 to, int stepCount) {
    return Sample(from, to, stepCount, [&](float t) { return GetQuadraticBezierPosition(from, control, to, t); });
}
