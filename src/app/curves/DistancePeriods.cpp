#include "app/curves/DistancePeriods.h"

#include <algorithm>
#include <limits>

#include "app/curves/PathFollower.h"

AbstractDistancePeriod::AbstractDistancePeriod(float startDistance, float endDistance)
    : StartDistance(startDistance), EndDistance(endDistance), DiffDistance(endDistance - startDistance) {
    if (DiffDistance == 0) DiffDistance = std::numeric_limits<float>::denorm_min();
}

SpeedDistancePeriod::SpeedDistancePeriod(float startDistance, float endDistance, float startSpeed, float endSpeed,
                                         ::EasingFunction easingFunction)
    : AbstractDistancePeriod(startDistance, endDistance),
      StartSpeed(startSpeed),
      DiffSpeed(endSpeed - startSpeed),
      EasingFunction(easingFunction ? std::move(easingFunction) : EaseFunctions::Linear) {}

void SpeedDistancePeriod::Calculate(PathFollower& curve, float deltaTime) {
    curve.Speed = StartSpeed + EasingFunction((curve.TotalMovedDistance - StartDistance) / DiffDistance) * DiffSpeed;
}

AcceleratedDistancePeriod::AcceleratedDistancePeriod(float startDistance, float endDistance, float initialSpeed,
                                                     float acceleration, float limitSpeed)
    : AbstractDistancePeriod(startDistance, endDistance),
      Acceleration(acceleration),
      LimitSpeed(limitSpeed),
      InitialSpeed(initialSpeed) {}

void AcceleratedDistancePeriod::Calculate(PathFollower& curve, float deltaTime) {
    TotalTime += deltaTime;
    curve.Speed = std::min(InitialSpeed + TotalTime * Acceleration, LimitSpeed);
}

NegativeAcceleratedDistancePeriod::NegativeAcceleratedDistancePeriod(float startDistance, float endDistance,
                                                                     float initialSpeed, float acceleration,
                                                                     float limitSpeed)
    : AbstractDistancePeriod(startDistance, endDistance),
      Acceleration(acceleration),
      LimitSpeed(limitSpeed),
      InitialSpeed(initialSpeed) {}

void NegativeAcceleratedDistancePeriod::Calculate(PathFollower& curve, float deltaTime) {
    TotalTime += deltaTime;
    curve.Speed = std::max(InitialSpeed - TotalTime * Acceleration, LimitSpeed);
}
