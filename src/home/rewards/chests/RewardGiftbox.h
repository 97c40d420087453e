#pragma once

#include "home/rewards/chests/ContainerReward.h"

/// The gift for a finished film set. It holds up to three items, which leave on a second tap.
class RewardGiftbox final : public ContainerReward {
public:
    static void Describe(Description<RewardGiftbox>& d) { d.Base<ContainerReward>(); }

    void Initialize(std::shared_ptr<::RewardData> rewardData, IClaimAnimation& host) override;
    void PlayHitActions() override;
    void StartCollectToSourceAnimation(IClaimAnimation&) override { Run(PlayAnimation()); }

protected:
    Vec2 GetSlotPosition(int index, int count) const override;

private:
    Routine PlayAnimation();
};
