#pragma once

#include "app/curves/PathFollower.h"
#include "engine/core/Routine.h"
#include "engine/core/SceneObject.h"

/// A point that travels along a curve in a given time, counted from its making in game time.
class TimeBasedBezierCurve {
public:
    TimeBasedBezierCurve(Vec3 from, Vec3 control1, Vec3 control2, Vec3 to, float duration);
    TimeBasedBezierCurve(Vec3 from, Vec3 control, Vec3 to, float duration, EasingFunction easing = nullptr);

    struct EaseTimePeriod {
        float StartTime, EndTime;
        EasingFunction EasingFunction = EaseFunctions::Linear;
    };
    /// The first one that holds the time counts.
    std::vector<EaseTimePeriod> EaseDurationPeriods;
    Vec3 CurrentPosition;

    /// True, without moving on, once the time is over.
    bool Update();

private:
    const Vec3 _from, _control1, _control2, _to;
    const float _duration;
    const bool _isCubic;
    const double _startTime;
};

/// Moves an object in the world from where it is when the routine begins.
Routine MoveToCurve(Ref<SceneObject> object, Vec3 controlPoint, Vec3 targetPosition, float duration, EasingFunction easing = nullptr);
