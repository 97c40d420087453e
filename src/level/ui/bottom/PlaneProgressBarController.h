#pragma once

#include "app/util/LockCounter.h"
#include "engine/animation/Tween.h"
#include "level/ui/bottom/ProgressBarPlane.h"

class AudioSource;
class ParticleSystem;
class RendererBase;
class SpriteRenderer;

/// Fills as special items go off. When full it tells the generator, which launches its plane.
class PlaneProgressBarController final : public Component {
public:
    static constexpr float MinMultiplier = 4, MaxMultiplier = 0.65f;  // seconds for a whole bar: slowest and fastest
    static constexpr float BarWidth = 1.61f, BarHeight = 0.33f, BarTipOffset = -0.007f;
    static constexpr Vec3 PlaneInitialPosition{0, 0.58f, 0};

    static void Describe(Description<PlaneProgressBarController>& d);

    /// Animates the bar towards the generator's current points.
    void PlayProgressBarFillSequence();
    bool IsProgressBarActive() const { return _progressBarLock.IsLocked(); }
    float LogicalRatio() const { return _targetRatio; }
    float Ratio() const { return _ratio; }  // as displayed
    /// True when the bar is full and a plane may start.
    bool IsReadyToGeneratePlane() const { return _isReadyToGeneratePlane; }
    /// True from the full bar until its plane has landed. The bar doesn't fill meanwhile.
    bool WaitingPlanePlacement() const { return _waitingPlanePlacement; }
    void InformPlaneGenerated(bool canFillNextBar);
    void InformPlanePlaced();

    ProgressBarPlane* GetActivePlane() const { return &*(_isFirstPlaneActive ? _firstPlane : _secondPlane); }
    /// The other plane takes the place of the one that flew off.
    void PlayCreatePlaneAnimation();
    /// Plays when a spark arrives.
    void PlayHitAnimation();
    /// Where the sparks fly.
    Vec3 ProgressTarget() const { return _progressTarget->Position(); }
    void StopFullAudio();
    void SetSortingLayerId(int layerId);

    void Reset();
    void OnCreate() override;
    void OnDestroy() override { _progressBarSequence.Kill(); }

private:
    void SetProgressBarRatio(float ratio);
    void OnFull();
    void PlayFullAnimation();
    void EndFullAnimation();
    void StartFullAudio();

    Ref<SpriteRenderer> _progressFillSpriteRenderer, _progressFillTipSpriteRenderer;
    Ref<Animator> _planeProgressBarAnimator;
    Ref<ParticleSystem> _progressFullParticle;
    Ref<ProgressBarPlane> _firstPlane, _secondPlane;
    Ref<SceneObject> _progressTarget;
    std::vector<Ref<RendererBase>> _renderers;
    Ref<AudioSource> _audioSourceFullAnimation, _audioSourceElectricAnimation;
    RoutineHandle _audioRoutine;  // from the start sound to its loop
    bool _isReadyToGeneratePlane = false, _waitingPlanePlacement = false, _isFirstPlaneActive = true;
    float _ratio = 0, _targetRatio = 0;
    float _durationMultiplier = 0;  // 0: not chosen yet
    Sequence _progressBarSequence;
    LockCounter _progressBarLock{"PM Progress Bar Lock Counter"};
};
