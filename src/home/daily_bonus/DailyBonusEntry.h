#pragma once

#include "data/rewards/RewardData.h"
#include "engine/core/SceneObject.h"

class BaseChestReward;
class ScratchArea;

/// One card of the daily bonus: a reward's icon under a cover.
class DailyBonusEntry final : public Component {
public:
    static void Describe(Description<DailyBonusEntry>& d);

    Ref<::ScratchArea> ScratchArea;
    Ref<SceneObject> IconContainer;  // with a place for each type of reward

    void Initialize(std::shared_ptr<RewardData> reward);
    const std::shared_ptr<RewardData>& Reward() const { return _rewardData; }
    /// Returns null once the icon has landed.
    BaseChestReward* Icon() const;

private:
    std::shared_ptr<RewardData> _rewardData;
    Ref<BaseChestReward> _baseChestReward;
};
