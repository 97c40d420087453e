#pragma once

#include <memory>
#include <vector>

#include "app/curves/EaseFunctions.h"
#include "engine/core/Math.h"

class BezierFunctions {
public:
    // In the plane: z is 0.
    static Vec3 GetQuadraticBezierPosition(Vec3 from, Vec3 control, Vec3 to, float t);
    static Vec3 GetCubicBezierPosition(Vec3 from, Vec3 control1, Vec3 control2, Vec3 to, float t);
    /// `stepCount` way points, at least two. The last stretch is about twice as long as the others.
    static std::vector<Vec3> GetBezierPoints(Vec3 from, Vec3 control, Vec3 to, int stepCount);
    static std::vector<Vec3> GetBezierPoints(Vec3 from, Vec3 control1, Vec3 control2, Vec3 to, int stepCount);
};

/// Decides how fast a follower is on one stretch of its way, both ends included. Where stretches overlap the last one counts.
class DistancePeriod {
public:
    DistancePeriod(float startDistance, float endDistance) : StartDistance(startDistance), EndDistance(endDistance) {}
    virtual ~DistancePeriod() = default;
    const float StartDistance, EndDistance;
    virtual float Calculate(float movedDistance, float deltaTime) = 0;
};

/// From one speed to another over the distance.
class SpeedDistancePeriod final : public DistancePeriod {
public:
    SpeedDistancePeriod(float startDistance, float endDistance, float startSpeed, float endSpeed, EasingFunction easing = EaseFunctions::Linear)
        : DistancePeriod(startDistance, endDistance), _startSpeed(startSpeed), _endSpeed(endSpeed), _easing(easing) {}
    float Calculate(float movedDistance, float deltaTime) override;

private:
    const float _startSpeed, _endSpeed;
    const EasingFunction _easing;
};

/// Faster with the time spent on the stretch, up to a limit.
class AcceleratedDistancePeriod : public DistancePeriod {
public:
    AcceleratedDistancePeriod(float startDistance, float endDistance, float initialSpeed, float acceleration, float limitSpeed)
        : DistancePeriod(startDistance, endDistance), _initialSpeed(initialSpeed), _acceleration(acceleration), _limitSpeed(limitSpeed) {}
    float Calculate(float movedDistance, float deltaTime) override;

private:
    const float _initialSpeed, _acceleration, _limitSpeed;
    float _totalTime = 0;
};

/// Slower, down to a limit.
class NegativeAcceleratedDistancePeriod final : public AcceleratedDistancePeriod {
public:
    NegativeAcceleratedDistancePeriod(float startDistance, float endDistance, float initialSpeed, float acceleration, float limitSpeed)
        : AcceleratedDistancePeriod(startDistance, endDistance, initialSpeed, -acceleration, limitSpeed) {}
};

/// A point that travels along way points. Who owns one steps it and puts the flying object at `CurrentPosition`.
class PathFollower {
public:
    /// At least two.
    explicit PathFollower(std::vector<Vec3> wayPoints);

    Vec3 CurrentPosition;
    std::vector<Vec3> WayPoints;
    size_t NextIndex = 1;          // of the way point ahead
    float TotalMovedDistance = 0;
    Vec3 LastMoveVector;
    std::vector<std::unique_ptr<DistancePeriod>> SpeedDistancePeriods;
    float Speed = 0;               // units a second; set by hand or by the periods
    float OverFlowDistance = 0;    // of the last step, beyond the end

    /// By a frame; true at the end of the path, after which it must not be called again.
    bool Update();
    bool Update(float deltaTime);

    /// Of all way points.
    float Length() const;
    template <class Period, class... Args> void AddPeriod(Args... args) { SpeedDistancePeriods.push_back(std::make_unique<Period>(args...)); }
};

class SteppedBezierCurve final : public PathFollower {
public:
    using PathFollower::PathFollower;
    SteppedBezierCurve(Vec3 from, Vec3 control, Vec3 to, int stepCount) : PathFollower(BezierFunctions::GetBezierPoints(from, control, to, stepCount)) {}
    SteppedBezierCurve(Vec3 from, Vec3 control1, Vec3 control2, Vec3 to, int stepCount)
        : PathFollower(BezierFunctions::GetBezierPoints(from, control1, control2, to, stepCount)) {}
};

class BezierUtils {
public:
    /// Puts a clockwise circle of `loopIndexCount` way points in front of one of the path's, or of the next one for -1. Answers
    /// the length of the path up to the point before the circle.
    static float AddLoopToWayPoints(PathFollower& path, int radius, int startWayPointIndex, int loopIndexCount);
};
