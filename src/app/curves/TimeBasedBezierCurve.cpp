#include "app/curves/TimeBasedBezierCurve.h"

#include "engine/core/Time.h"

TimeBasedBezierCurve::TimeBasedBezierCurve(Vec3 from, Vec3 control1, Vec3 control2, Vec3 to, float duration)
    : CurrentPosition(from), _from(from), _control1(control1), _control2(control2), _to(to), _duration(duration), _isCubic(true), _startTime(Time::Game()) {}

TimeBasedBezierCurve::TimeBasedBezierCurve(Vec3 from, Vec3 control, Vec3 to, float duration, EasingFunction easing)
    : CurrentPosition(from), _from(from), _control1(control), _to(to), _duration(duration), _isCubic(false), _startTime(Time::Game()) {
    if (easing) EaseDurationPeriods.push_back({0, duration, easing});
}

bool TimeBasedBezierCurve::Update() {
    float elapsed = float(Time::Game() - _startTime);
    if (_duration <= elapsed) return true;
    for (const EaseTimePeriod& period : EaseDurationPeriods) {
        const float length = period.EndTime - period.StartTime;
        if (elapsed < period.StartTime || elapsed > period.EndTime || length <= 0) continue;
        elapsed = period.EasingFunction((elapsed - period.StartTime) / length) * length + period.StartTime;
        break;
    }
    const float t = elapsed / _duration;
    CurrentPosition = _isCubic ? BezierFunctions::GetCubicBezierPosition(_from, _control1, _control2, _to, t)
                               : BezierFunctions::GetQuadraticBezierPosition(_from, _control1, _to, t);
    return false;
}

Routine MoveToCurve(Ref<SceneObject> object, Vec3 controlPoint, Vec3 targetPosition, float duration, EasingFunction easing) {
    TimeBasedBezierCurve curve(object->Position(), controlPoint, targetPosition, duration, easing);
    while (!curve.Update()) {
        object->SetPosition(curve.CurrentPosition);
        co_await NextFrame();
    }
    object->SetPosition(targetPosition);
}
