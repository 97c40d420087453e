#pragma once

#include "engine/render/Sprite.h"
#include "level/ui/top/AbstractTopPanelController.h"

class ParticleSystem;
class RadialProgressController;

/// A mark on the rescue panel's bar: a padlock or a totem, by the level's theme.
class RescuePanelTopPanelLock final : public Component {
public:
    static void Describe(Description<RescuePanelTopPanelLock>& d);

    Ref<SpriteRenderer> Renderer;
    std::vector<Asset<Sprite>> LockSprites;  // water, lava

    void Initialize();
};

/// The top panel of rescue levels: the countdown, and a bar with one lock for each goal slot.
class TopPanelControllerRescueLevel final : public AbstractTopPanelController {
public:
    static constexpr float ProgressMaxBaseSize = 5.1f;
    static void Describe(Description<TopPanelControllerRescueLevel>& d);

    Ref<SpriteRenderer> ProgressBarSprite, TimerCircleSprite;
    Ref<RadialProgressController> TimerFillController;
    Ref<Animator> TimerAnimator;  // "Calm", and "Beat" for the last seconds

    void Initialize() override;
    void OnLevelStart();
    void UpdateTimerFill(float ratio);
    void SetTimeLeft(float seconds);
    /// Moves the bar on to the next lock and breaks it. Calls during that animation wait for their turn.
    void PlayProgressIncreaseSequence();

    void SetMoveText(int) override {}
    GoalDisplay* InitializeGoalDisplay(const Data::Level::GoalData&) override { return nullptr; }

private:
    void InitializeCharacterAnimation() override {}
    void GenerateLockIndicators();
    void TryStartProgressAnimation();
    void SetProgressBar(float width);
    float GetProgressBarWidth(size_t reachedGoals) const;

    Ref<ParticleSystem> _rescueLevelTopPanelLockDestroyParticle;
    std::vector<Ref<SceneObject>> _locks;
    Tween _progressSequence;
    size_t _reachedGoals = 0, _brokenLocks = 0;
    int _shownSeconds = -1;
};
