#pragma once

#include "app/curves/EaseFunctions.h"

class PathFollower;

/// Sets a follower's speed while the distance it has travelled lies in a range.
class AbstractDistancePeriod {
public:
    AbstractDistancePeriod(float startDistance, float endDistance);
    virtual ~AbstractDistancePeriod() = default;
    virtual void Calculate(PathFollower& curve, float deltaTime) = 0;

    float StartDistance, EndDistance;
    float DiffDistance;  // never 0
};

/// Interpolates between two speeds over the distance.
class SpeedDistancePeriod final : public AbstractDistancePeriod {
public:
    SpeedDistancePeriod(float startDistance, float endDistance, float startSpeed, float endSpeed,
                        ::EasingFunction easingFunction = {});
    void Calculate(PathFollower& curve, float deltaTime) override;

    float StartSpeed, DiffSpeed;
    ::EasingFunction EasingFunction;
};

/// Accelerates over time, up to a limit.
class AcceleratedDistancePeriod final : public AbstractDistancePeriod {
public:
    AcceleratedDistancePeriod(float startDistance, float endDistance, float initialSpeed, float acceleration,
                              float limitSpeed);
    void Calculate(PathFollower& curve, float deltaTime) override;

    float Acceleration, LimitSpeed, InitialSpeed;
    float TotalTime = 0;
};

/// Decelerates over time, down to a limit.
class NegativeAcceleratedDistancePeriod final : public AbstractDistancePeriod {
public:
    NegativeAcceleratedDistancePeriod(float startDistance, float endDistance, float initialSpeed, float acceleration,
                                      float limitSpeed);
    void Calculate(PathFollower& curve, float deltaTime) override;

    float Acceleration, LimitSpeed, InitialSpeed;
    float TotalTime = 0;
};
