/*
 * Moves one particle effect along a Bezier curve of 60 steps. The constructor puts the effect at
 * the start and splits the path at its highest way point, with one speed range for the climb and
 * one for the dive. The owner must wait for StartTime itself, as UpdatePosition doesn't check it,
 * and then call UpdatePosition once a frame until it returns true.
 */
#include "board/planes/PlaneMachineProgressParticle.h"

#include "device/AudioService.h"
#include "engine/core/Time.h"

static constexpr int StepCount = 60;
static constexpr float SoundDistanceBeforeEnd = 7;

// Shifts the bend sideways, at right angles to the line of flight, and then up. For a start at (0,
// 0), a target straight below, a control offset of 3 and a curve offset of 0, the side shift is
// (-1, 0) and the control point (-1, 3). From x = -3 the shift would be (2, 0).
static Vec3 ControlPoint(Vec3 start, Vec3 target, float controlPointOffset, float curveOffset) {
    const bool throwFromRight = start.x < PlaneMachineProgressParticle::CurveThreshold;
    const float depth = curveOffset + (throwFromRight ? 1.0f : 0.0f) + 1;
    const float angle = std::atan2(target.y - start.y, target.x - start.x) + Pi / 2;
    const Vec2 side = Vec2(std::cos(angle), std::sin(angle)) * (throwFromRight ? depth : -depth);
    return start + (target - start) * PlaneMachineProgressParticle::CurveNormalPosition + side +
           Vec2(0, controlPointOffset);
}

/// Returns the path's length up to its highest way point.
static float RisingLength(const PathFollower& path) {
    float length = 0;
    for (size_t i = 1; i < path.WayPoints.size() && path.WayPoints[i].y > path.WayPoints[i - 1].y; ++i)
        length += Distance(path.WayPoints[i - 1], path.WayPoints[i]);
    return length;
}

PlaneMachineProgressParticle::PlaneMachineProgressParticle(ParticleSystem& particle, Vec3 start, Vec3 target,
                                                           float particleDelay, float controlPointOffset,
                                                           float curveOffset, bool soundEnabled, float startSpeed,
                                                           float topSpeed, float endSpeed)
    : Particle(&particle),
      StartTime(Time::Game() + particleDelay),
      _bezierCurve(std::make_unique<SteppedBezierCurve>(
          start, ControlPoint(start, target, controlPointOffset, curveOffset), target, StepCount)),
      _soundEnabled(soundEnabled) {
    particle.Object()->SetPosition(start);
    const float rising = RisingLength(*_bezierCurve), total = _bezierCurve->Length();
    // On a path of length 20 the sound plays after 13 units. On one shorter than 7 the distance is
    // negative, so it plays on the first update.
    _soundDistance = total - SoundDistanceBeforeEnd;
    _bezierCurve->Speed = startSpeed;
    // The periods meet at the peak, so the speed has no jump there. If the path doesn't rise at
    // its start, the first period has no length.
    _bezierCurve->SpeedDistancePeriods = {std::make_shared<SpeedDistancePeriod>(0, rising, startSpeed, topSpeed),
                                          std::make_shared<SpeedDistancePeriod>(rising, total, topSpeed, endSpeed)};
}

bool PlaneMachineProgressParticle::UpdatePosition() {
    // Playback starts with the first move, not in the constructor, because the start delay has to
    // pass first.
    if (!Particle->IsPlaying()) Particle->Play();
    const bool isAtEnd = _bezierCurve->Update();
    Particle->Object()->SetPosition(_bezierCurve->CurrentPosition());
    if (_soundEnabled && !_soundPlayed && _bezierCurve->TotalMovedDistance > _soundDistance) {
        _soundPlayed = true;
        AudioService::Instance().Play(AudioTag::Gameplay_UI_PlaneMachine_Particle);
    }
    return isAtEnd;
}
