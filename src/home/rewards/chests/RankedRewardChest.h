#pragma once

#include "home/rewards/chests/ContainerReward.h"

/// The chest for a rank or a team goal. It holds up to six items, which leave by themselves a second after it opened.
/// A host may replace the chest's own tap with `InitializeTapToClaim`.
class RankedRewardChest : public ContainerReward {
public:
    static void Describe(Description<RankedRewardChest>& d);

    Ref<ParticleSystem> RewardGlowParticle;
    Ref<SpriteRenderer> Shadow;

    /// Ranks 1 to 3 have their own colours.
    static Template<RankedRewardChest> GetRankedRewardChest(int rank);

    void Initialize(std::shared_ptr<::RewardData> rewardData, IClaimAnimation& host) override;
    void SetShadowActive(bool active);
    /// Plays the state from its start, and shows its first pose in this frame.
    void PlayState(StateId state);
    void PlayHitActions() override;
    void StartCollectToSourceAnimation(IClaimAnimation&) override { Run(PlayAnimation()); }
    /// Waits until the chest stands open.
    void PlayDisappearAndCollectRewards() { Run(DisappearAndCollect()); }

protected:
    Vec2 GetSlotPosition(int index, int count) const override;
    Routine OnPlayClaimEnd(int) override { co_return; }
    /// Runs once the chest stands open.
    virtual Routine OnPlayAnimationEnd();
    virtual std::vector<int> GetCollectAnimationOrders(int count) const;

private:
    Routine PlayAnimation();
    Routine DisappearAndCollect();

    bool _isChestOpenAnimationPlayed = true;
};

/// Keeps its contents out until the player taps.
class DuckRaceRewardChest final : public RankedRewardChest {
public:
    static void Describe(Description<DuckRaceRewardChest>& d) { d.Base<RankedRewardChest>(); }

protected:
    Routine OnPlayClaimEnd(int index) override;
    Routine OnPlayAnimationEnd() override;
    std::vector<int> GetCollectAnimationOrders(int count) const override;
};

/// Plays the sounds and haptics for the events of a chest's clips.
class ChestAnimationController final : public Component {
public:
    static void Describe(Description<ChestAnimationController>& d);

    void PlayOnPlayButtonMove();
    void PlayOnChestJump();
    void PlayOnChestLand();
};
