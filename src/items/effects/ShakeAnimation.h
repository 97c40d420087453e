#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

/// Jitters a panel or the board, then lets it swing back to where it was.
class ShakeAnimation final : public Component {
public:
    enum class Direction { XY, X, Y };
    static constexpr float DefaultDuration = 0.3f, DefaultMin = 0.15f, DefaultMax = 0.15f;

    static void Describe(Description<ShakeAnimation>&) {}

    /// `min` and `max`: how far to the left or down, and to the right or up.
    void Shake(float duration = DefaultDuration, float min = DefaultMin, float max = DefaultMax,
               Direction direction = Direction::XY);
    void StopShake();
    bool IsShaking() const { return _isShaking; }

    void OnStart() override;

private:
    Routine Jitter(float duration, float min, float max, Direction direction);
    void PutBack();

    bool _isShaking = false;
    Vec3 _restPosition;
    RoutineHandle _jitter;
    Tween _return;
};
