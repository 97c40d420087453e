#pragma once

#include <vector>

#include "app/curves/EaseFunctions.h"
#include "engine/core/Routine.h"
#include "engine/core/SceneObject.h"
#include "engine/util/Math.h"

/// Applies an easing to a time range of the curve, given in seconds from its start.
struct EaseTimePeriod {
    EaseTimePeriod(float startTime, float endTime, ::EasingFunction easingFunction = {});
    float StartTime, EndTime, Duration;
    ::EasingFunction EasingFunction;
};

/// A point that is moved along a curve by the game time since the curve was made.
class TimeBasedBezierCurve {
public:
    TimeBasedBezierCurve(Vec3 from, Vec3 control1, Vec3 control2, Vec3 to, float duration);
    TimeBasedBezierCurve(Vec3 from, Vec3 control1, Vec3 to, float duration, EasingFunction easingFunction = {});
    virtual ~TimeBasedBezierCurve() = default;

    virtual Vec3 CurrentPosition() const { return _currentPosition; }
    virtual void SetCurrentPosition(Vec3 position) { _currentPosition = position; }

    Vec3 From, Control1, Control2, To;
    float Duration;
    std::vector<EaseTimePeriod> EaseDurationPeriods;  // the first period that contains the time applies

    Vec3 GetCubicPoint(float ratio) const;
    Vec3 GetQuadraticPoint(float ratio) const;
    /// True once the time is over; the position then stays where it was.
    bool Update();

private:
    Vec3 _currentPosition;
    bool _isCubic;
    double _startTime;
};

class TimeBasedBezierCurveExtensions {
public:
    /// Moves in world space, starting from the object's position when the routine begins.
    static Routine MoveToCurve(Ref<SceneObject> transform, Vec3 controlPoint, Vec3 targetPosition, float duration,
                               EasingFunction easingFunction = {});
};
