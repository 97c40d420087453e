#pragma once

#include "app/curves/SteppedBezierCurve.h"
#include "engine/particles/ParticleSystem.h"

/// An effect thrown along a curve from one place in the world to another: up first, then it dives.
class PlaneMachineProgressParticle {
public:
    static constexpr float CurveNormalPosition = 0;  // fraction of the distance at which the curve bends
    static constexpr float CurveThreshold = -2.5f;   // a particle that starts left of this bends the other way

    /// Starts after `particleDelay` seconds. Speeds are in units a second, the top one at the highest point.
    PlaneMachineProgressParticle(ParticleSystem& particle, Vec3 start, Vec3 target, float particleDelay,
                                 float controlPointOffset, float curveOffset, bool soundEnabled, float startSpeed,
                                 float topSpeed, float endSpeed);

    const Ref<ParticleSystem> Particle;
    double StartTime;

    /// Advances one frame. Returns true at the end of the path.
    bool UpdatePosition();

private:
    std::unique_ptr<SteppedBezierCurve> _bezierCurve;
    float _soundDistance = 0;
    bool _soundPlayed = false, _soundEnabled;
};
