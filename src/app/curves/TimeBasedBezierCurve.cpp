#include "app/curves/TimeBasedBezierCurve.h"

#include "app/curves/BezierFunctions.h"
#include "engine/core/Time.h"

EaseTimePeriod::EaseTimePeriod(float startTime, float endTime, ::EasingFunction easingFunction)
    : StartTime(startTime),
      EndTime(endTime),
      Duration(endTime - startTime),
      EasingFunction(easingFunction ? std::move(easingFunction) : EaseFunctions::Linear) {}

TimeBasedBezierCurve::TimeBasedBezierCurve(Vec3 from, Vec3 control1, Vec3 control2, Vec3 to, float duration)
    : From(from),
      Control1(control1),
      Control2(control2),
      To(to),
      Duration(duration),
      _currentPosition(from),
      _isCubic(true),
      _startTime(Time::Game()) {}

TimeBasedBezierCurve::TimeBasedBezierCurve(Vec3 from, Vec3 control1, Vec3 to, float duration,
                                           EasingFunction easingFunction)
    : From(from),
      Control1(control1),
      To(to),
      Duration(duration),
      _currentPosition(from),
      _isCubic(false),
      _startTime(Time::Game()) {
    if (easingFunction) EaseDurationPeriods.emplace_back(0.f, duration, std::move(easingFunction));
}

Vec3 TimeBasedBezierCurve::GetCubicPoint(float ratio) const {
    return BezierFunctions::GetCubicBezierPosition(From, Control1, Control2, To, ratio);
}
Vec3 TimeBasedBezierCurve::GetQuadraticPoint(float ratio) const {
    return BezierFunctions::GetQuadraticBezierPosition(From, Control1, To, ratio);
}

bool TimeBasedBezierCurve::Update() {
    float elapsed = float(Time::Game() - _startTime);
    if (Duration <= elapsed) return true;
    for (const EaseTimePeriod& period : EaseDurationPeriods) {
        if (elapsed < period.StartTime || elapsed > period.EndTime || period.Duration <= 0) continue;
        elapsed =
            period.EasingFunction((elapsed - period.StartTime) / period.Duration) * period.Duration + period.StartTime;
        break;
    }
    SetCurrentPosition(_isCubic ? GetCubicPoint(elapsed / Duration) : GetQuadraticPoint(elapsed / Duration));
    return false;
}

Routine TimeBasedBezierCurveExtensions::MoveToCurve(Ref<SceneObject> transform, Vec3 controlPoint, Vec3 targetPosition,
                                                    float duration, EasingFunction easingFunction) {
    TimeBasedBezierCurve curve(transform->Position(), controlPoint, targetPosition, duration,
                               std::move(easingFunction));
    while (!curve.Update()) {
        transform->SetPosition(curve.CurrentPosition());
        co_await NextFrame();
    }
    transform->SetPosition(targetPosition);
}
