#include "app/curves/BezierUtils.h"

float BezierUtils::AddLoopToWayPoints(SteppedBezierCurve& bezierCurve, int radius, int startWayPointIndex,
                                      int loopIndexCount) {
    const std::vector<Vec3> old = std::move(bezierCurve.WayPoints);
    const int last = int(old.size()) - 1;
    const int start = startWayPointIndex == -1 ? std::min(bezierCurve.NextIndex, last) : startWayPointIndex;

    float length = 0;
    for (int i = 1; i < start; ++i) length += Distance(old[size_t(i - 1)], old[size_t(i)]);

    std::vector<Vec3> wayPoints = old;
    wayPoints.insert(wayPoints.begin() + start, size_t(std::max(loopIndexCount, 0)), Vec3());
    const Vec3 direction =
        start == last ? old[size_t(start)] - old[size_t(start - 1)] : old[size_t(start + 1)] - old[size_t(start)];
    AddSingleLoop(wayPoints, start, direction, old[size_t(start)], float(radius), loopIndexCount);
    bezierCurve.WayPoints = std::move(wayPoints);
    return length;
}

void BezierUtils::AddSingleLoop(std::span<Vec3> wayPoints, int loopIndex, Vec3 loopDirectionVector, Vec3 loopStartPoint,
                                float radius, int loopIndexCount) {
    if (loopIndexCount < 1) return;
    const float angle = std::atan2(loopDirectionVector.y, loopDirectionVector.x) - Pi / 2;
    const Vec2 center = loopStartPoint.XY() + Vec2(std::cos(angle), std::sin(angle)) * radius;
    const float step = float(360 / loopIndexCount) * Pi / 180;  // whole degrees
    for (int k = 0; k < loopIndexCount; ++k) {
        const float at = angle + Pi + float(loopIndexCount - k) * step;
        wayPoints[size_t(loopIndex + k)] = Vec3(center + Vec2(std::cos(at), std::sin(at)) * radius, loopStartPoint.z);
    }
}
