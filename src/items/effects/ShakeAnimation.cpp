/*
 * Moves an object to random places around its rest position for a while, then tweens it back. The
 * jitter routine and the return tween both end in `PutBack`, and `_isShaking` tells whether there
 * is a position to restore.
 */
#include "items/effects/ShakeAnimation.h"

#include "engine/core/Time.h"
#include "engine/util/Random.h"

REGISTER_COMPONENT(ShakeAnimation);

void ShakeAnimation::OnStart() {
    if (!_isShaking) _restPosition = Object()->LocalPosition();
}

void ShakeAnimation::Shake(float duration, float min, float max, Direction direction) {
    // Restores the object first, so a jittered position is not stored as the new rest.
    if (_isShaking) StopShake();
    if (!Object()->IsActiveInHierarchy()) return;
    _restPosition = Object()->LocalPosition();
    _isShaking = true;
    _jitter = PrepareRoutine(Jitter(duration, min, max, direction), {.onKilled = [this] { PutBack(); }});
    _jitter.Start();
}

Routine ShakeAnimation::Jitter(float duration, float min, float max, Direction direction) {
    const Vec3 rest = _restPosition;
    // With rest 2 and the default limits, the result lies between 1.85 and 2.15.
    const auto near = [&](float place) { return Random::Number(place - min, place + max); };
    for (const double end = Time::Game() + duration; Time::Game() < end; co_await NextFrame())
        Object()->SetLocalPosition(
            Vec2(direction == Direction::Y ? rest.x : near(rest.x), direction == Direction::X ? rest.y : near(rest.y)));
    // `_isShaking` is still set during the swing back, so a new shake can cut it short cleanly.
    _return = MoveTo(Object(), rest, 0.1f).SetEase(Ease::OutBack).OnKill([this] { PutBack(); });
}

void ShakeAnimation::StopShake() {
    _jitter.Kill();
    _return.Kill();
    KillTweensOf(Object());
    PutBack();
}

void ShakeAnimation::PutBack() {
    // Several paths lead here; after the first one the rest do nothing.
    if (!_isShaking) return;
    _isShaking = false;
    Object()->SetLocalPosition(_restPosition);
}
