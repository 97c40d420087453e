#include "app/curves/PathFollower.h"

#include "engine/core/Time.h"

Vec3 BezierFunctions::GetQuadraticBezierPosition(Vec3 from, Vec3 control, Vec3 to, float t) {
    const Vec2 a = from.XY(), b = control.XY(), c = to.XY();
    return Vec3(Lerp(Lerp(a, b, t), Lerp(b, c, t), t));
}

Vec3 BezierFunctions::GetCubicBezierPosition(Vec3 from, Vec3 control1, Vec3 control2, Vec3 to, float t) {
    return Vec3(Lerp(GetQuadraticBezierPosition(from, control1, control2, t), GetQuadraticBezierPosition(control1, control2, to, t), t).XY());
}

template <class F> static std::vector<Vec3> Sample(Vec3 from, Vec3 to, int stepCount, F position) {
    std::vector<Vec3> points{from};
    for (int i = 1; i < stepCount - 1; ++i) points.push_back(position(float(i) / float(stepCount)));
    points.push_back(to);
    return points;
}
std::vector<Vec3> BezierFunctions::GetBezierPoints(Vec3 from, Vec3 control, Vec3 to, int stepCount) {
    return Sample(from, to, stepCount, [&](float t) { return GetQuadraticBezierPosition(from, control, to, t); });
}
std::vector<Vec3> BezierFunctions::GetBezierPoints(Vec3 from, Vec3 control1, Vec3 control2, Vec3 to, int stepCount) {
    return Sample(from, to, stepCount, [&](float t) { return GetCubicBezierPosition(from, control1, control2, to, t); });
}

// ---- speed ----

float SpeedDistancePeriod::Calculate(float movedDistance, float) {
    const float length = EndDistance - StartDistance, share = length > 0 ? (movedDistance - StartDistance) / length : 0;
    return Lerp(_startSpeed, _endSpeed, _easing(share));
}

float AcceleratedDistancePeriod::Calculate(float, float deltaTime) {
    _totalTime += deltaTime;
    const float speed = _initialSpeed + _totalTime * _acceleration;
    return _acceleration < 0 ? std::max(speed, _limitSpeed) : std::min(speed, _limitSpeed);
}

// ---- the way ----

PathFollower::PathFollower(std::vector<Vec3> wayPoints)
    : CurrentPosition(wayPoints.at(0)), WayPoints(std::move(wayPoints)), LastMoveVector(WayPoints.at(1) - WayPoints[0]) {}

bool PathFollower::Update() { return Update(Time::Delta()); }

bool PathFollower::Update(float deltaTime) {
    for (const auto& period : SpeedDistancePeriods)
        if (period->StartDistance <= TotalMovedDistance && TotalMovedDistance <= period->EndDistance) Speed = period->Calculate(TotalMovedDistance, deltaTime);
    float step = Speed * deltaTime;
    TotalMovedDistance += step;
    float ahead = Distance(CurrentPosition, WayPoints[NextIndex]);
    while (step > ahead) {
        CurrentPosition = WayPoints[NextIndex++];
        step -= ahead;
        if (NextIndex == WayPoints.size()) {
            OverFlowDistance = step;
            TotalMovedDistance -= step;
            return true;
        }
        ahead = Distance(CurrentPosition, WayPoints[NextIndex]);
    }
    LastMoveVector = ahead > 0.00001f ? (WayPoints[NextIndex] - CurrentPosition) * (step / ahead) : Vec3();
    CurrentPosition += LastMoveVector;
    return false;
}

static float LengthUpTo(const std::vector<Vec3>& points, size_t count) {
    float length = 0;
    for (size_t i = 1; i < count; ++i) length += Distance(points[i - 1], points[i]);
    return length;
}
float PathFollower::Length() const { return LengthUpTo(WayPoints, WayPoints.size()); }

float BezierUtils::AddLoopToWayPoints(PathFollower& path, int radius, int startWayPointIndex, int loopIndexCount) {
    std::vector<Vec3>& points = path.WayPoints;
    const size_t last = points.size() - 1, index = startWayPointIndex == -1 ? std::min(path.NextIndex, last) : size_t(startWayPointIndex);
    const float length = LengthUpTo(points, index);
    if (loopIndexCount < 1) return length;

    const Vec3 start = points[index], way = index == last ? start - points[index - 1] : points[index + 1] - start;
    const float toCenter = std::atan2(way.y, way.x) - Pi / 2, step = float(360 / loopIndexCount) * Pi / 180;
    const auto onCircle = [&](float angle) { return Vec2(std::cos(angle), std::sin(angle)) * float(radius); };
    std::vector<Vec3> loop;
    for (int i = 0; i < loopIndexCount; ++i) loop.push_back(start + onCircle(toCenter) + onCircle(toCenter + Pi + float(loopIndexCount - i) * step));
    points.insert(points.begin() + long(index), loop.begin(), loop.end());
    return length;
}
