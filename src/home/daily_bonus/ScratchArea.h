#pragma once

#include "engine/animation/Tween.h"
#include "home/daily_bonus/DrawableArea.h"
#include "home/daily_bonus/ScratchMask.h"

class AudioSource;
class CircleCollider;
class ParticleSystem;
class SpriteRenderer;

/// A cover that the player rubs off. Its sprite needs the material "ScratchCover". While it is not `Enabled` it raises
/// nothing and makes no sound.
class ScratchArea final : public DrawableArea {
public:
    static void Describe(Description<ScratchArea>& d);

    Ref<::SpriteRenderer> SpriteRenderer;
    Ref<CircleCollider> Collider;
    Ref<ParticleSystem> TouchParticle;  // follows the finger

    // Each runs once.
    Callback<> OnScratchStarted, OnScratchCompleted;

    /// Scratches a zig-zag in one second. It never completes the cover.
    void AutoScratch();

    int GetOrder() const override;
    void OnDestroy() override { StopFeedback(); }

private:
    void Initialize() override;
    void Draw(Vec2 point) override;
    void Draw(Vec2 start, Vec2 end) override;
    void DrawStopped(Vec2 point) override;

    void CheckScratchComplete(float ratio);
    void StartFeedback();
    void StopFeedback();

    std::optional<ScratchMask> _mask;
    Sequence _scratchingSequence;
    Ref<AudioSource> _audioSource;
    RoutineHandle _hapticFeedbackTask;
    bool _scratched = false, _completed = false, _hapticFeedbackAvailable = true;
};
