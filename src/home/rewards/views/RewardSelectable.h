#pragma once

#include "engine/animation/Tween.h"
#include "home/rewards/views/RewardBase.h"

class ActionButton;
class RewardSelectable;

/// One of the two options of a `RewardSelectable`.
class SelectableCard final : public Component {
public:
    static void Describe(Description<SelectableCard>& d);

    Ref<SceneObject> AnimationContainer, ScaleContainer, ClaimButtonContainer;
    Ref<SceneObject> Face;  // the card behind the option
    Ref<ParticleSystem> HitParticle, GlowParticle;
    Ref<ActionButton> TapToClaimButton;
    std::shared_ptr<::RewardData> RewardData;

    void Initialize(std::shared_ptr<::RewardData> rewardData, RewardSelectable& parent);
    /// Reveals the option and starts to accept taps.
    void PlayHitActions();
    /// For the card that was not chosen.
    void PlayDisappearAnimation();
    /// For the chosen card. Returns the seconds to wait before `PlayRewardAnimation`.
    float PlayCollectAnimation();
    /// Flies the option to its panel, and ends when it has landed.
    Routine PlayRewardAnimation();

private:
    void SetTapEnabled(bool enabled);
    void Withdraw();

    Ref<BaseChestReward> _baseChestReward;
    bool _tapEnabled = false;
};

/// Offers two options, of which the player keeps one.
class RewardSelectable final : public RewardBase {
public:
    using OnSelected = std::function<void(const std::shared_ptr<::RewardData>& option)>;
    static void Describe(Description<RewardSelectable>& d);

    Ref<SceneObject> CardContainer;
    Ref<SceneObject> ClosedCards;  // shown until the cards are revealed
    Ref<SelectableCard> LeftCard, RightCard;
    /// Runs once, before anything moves. It must give the option to the player.
    OnSelected OnRewardSelected;

    void Initialize(std::shared_ptr<::RewardData> rewardData, IClaimAnimation& host) override;
    void PlayHitActions() override;
    /// Chooses a card. Any later choice is ignored.
    void PlayAnimation(SelectableCard& selectedCard);
    /// Swings from its current position to the middle of the screen, then reveals the cards.
    Routine PlayMarathonClaimAnimation();

private:
    Routine PlayAnimationInternal(Ref<SelectableCard> selectedCard);
    bool _isChosen = false;
};
