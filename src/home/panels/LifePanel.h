#pragma once

#include "data/inventory/LifeService.h"
#include "home/panels/TopPanelItem.h"

class Text;

/// The player's lives, the time to the next one, and how many wait in the inbox.
class LifePanel final : public TopPanelItem {
public:
    static constexpr Vec2 IconPlace{-1.35f, 0.5f};
    static void Describe(Description<LifePanel>& d);

    Ref<Text> LifeAmountText, NextLifeTimeText, InboxAmountText;
    Ref<ActionButton> InboxButton;
    std::vector<Ref<SpriteRenderer>> GlowRenderers;  // of the panel, of the plus, of the inbox badge
    Ref<SceneObject> PlusIcon, PlusIconBackground, InfiniteIcon, InboxAmountParent;
    Ref<ParticleSystem> HeartHitParticle;

    void Initialize();
    /// Lives that are owned already but still fly.
    int DelayedLives() const { return _delayedLives; }
    void SetDelayedLives(int amount);
    void UpdateRemainingTime();
    /// Call when a heart lands, with the seconds of unlimited lives that it carries.
    void PlayHitAnimation(int unlimitedLivesAmount);

private:
    void UpdateInboxAmountText();
    void UpdateRemainingTimeVisuals(LifeState state);
    void PlaceTime(float x, float fontSize);
    static void ShowInboxDialog();

    int _delayedLives = 0;
    bool _isLongText = false;
    int _lastLifeAmount = -1;
    LifeState _lastLifeState = LifeState::None;
};
