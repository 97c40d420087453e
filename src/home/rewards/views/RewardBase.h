#pragma once

#include "data/rewards/RewardData.h"
#include "engine/assets/Template.h"
#include "home/rewards/IClaimAnimation.h"

class BaseChestReward;
class ParticleSystem;

/// Base of the views that show a whole reward in a claim host. The host calls `Initialize`, then `PlayHitActions` when
/// the view has arrived, then `StartCollectToSourceAnimation` when the player taps. Views work in the home scene only.
class RewardBase : public Component {
public:
    static void Describe(Description<RewardBase>& d);

    Ref<ParticleSystem> GlowParticle, HitParticle, TrailParticle;
    std::shared_ptr<::RewardData> RewardData;
    IClaimAnimation* RewardClaimAnimation = nullptr;

    /// Returns the view of a whole reward.
    static Template<RewardBase> GetRewardTemplate(RewardType type);
    /// Returns the view of one item in a chest.
    static Template<BaseChestReward> GetChestRewardTemplate(RewardType type);
    /// Returns the view of one item in a list on light paper. There is none for coins.
    static Template<BaseChestReward> GetChestRewardTemplateWithBlueText(RewardType type);

    virtual void Initialize(std::shared_ptr<::RewardData> rewardData, IClaimAnimation& host);
    virtual void SetSortingOffset(Sorting sorting);
    /// Applies the host's sorting offset, unless that has been done already.
    void SortLikeHost();
    virtual void PlayHitActions();
    virtual void StartCollectToSourceAnimation(IClaimAnimation& host) {}
    /// Stops emitting; live particles play on.
    virtual void StopAllParticles();

private:
    bool _isSortedLikeHost = false;
};
