#pragma once

#include "home/panels/TopPanelItem.h"

class Text;

/// The stars to spend on film sets, and how many of the open tasks they pay for.
class StarPanel final : public TopPanelItem {
public:
    static void Describe(Description<StarPanel>& d);

    Ref<Text> StarAmountText, TaskIndicatorText;
    Ref<ParticleSystem> StarHitParticle;
    Ref<SpriteRenderer> GlowRenderer, StarIcon;
    Ref<SceneObject> TaskIndicator;
    Ref<ActionButton> TaskButton;

    void Initialize();
    /// Stars that are owned already but still fly.
    int DelayedStarAmount() const { return _delayedStarAmount; }
    void SetDelayedStarAmount(int amount);
    void UpdateStarAmount();
    /// Off while a league takes the place of the film sets.
    void Enable(bool enable);
    /// Counts the tasks that the stars pay for, the cheapest first.
    void UpdateTaskNotification();
    /// Called when a task's celebration is over.
    void UpdateTaskNotificationBadge();
    /// Call when a star lands.
    void PlayHitAnimation();
    Vec3 GetStarIconPosition() const;

    void OnDestroy() override;

private:
    static void ShowTaskDialog();
    void PlayBadgePulse();

    bool _enabled = true;
    int _delayedStarAmount = 0;
    int _lastCanBeCompletedCount = 0;
    Sequence _taskNotificationSequence;
};
