#include "home/daily_bonus/DailyBonusEntry.h"

#include "app/ui/scratch/ScratchArea.h"
#include "engine/particles/ParticleSystem.h"
#include "home/rewards/contents/BaseChestReward.h"
#include "home/rewards/views/RewardBase.h"

REGISTER_COMPONENT(DailyBonusEntry);

namespace {

struct Placement {
    float scale;
    Vec2 position;
};

Placement PlacementOf(const RewardData& reward) {
    switch (reward.RewardType) {
        case RewardType::Coin: return {1.5f, {}};
        case RewardType::Life: return {1.56f, {}};
        case RewardType::Hammer: return {1.7f, {0.06f, 0}};
        case RewardType::AnvilGlove: return {1.7f, {0.02f, 0}};
        case RewardType::Dice: return {1.7f, {0.05f, 0.03f}};
        case RewardType::Rocket: return reward.IsUnlimited ? Placement{1.55f, {-0.04f, 0.13f}} : Placement{1.7f, {}};
        case RewardType::Bomb: return {1.65f, {-0.02f, -0.03f}};
        case RewardType::Plane: return {1.7f, {0.05f, -0.16f}};
        default: return {1, {}};
    }
}

}  // namespace

void DailyBonusEntry::Describe(Description<DailyBonusEntry>& d) { FIELD(ScratchArea); }

void DailyBonusEntry::Initialize(std::shared_ptr<RewardData> reward) {
    _rewardData = std::move(reward);
    _baseChestReward = Instantiate(RewardBase::GetChestRewardTemplate(_rewardData->RewardType), Object());
    _baseChestReward->InitializeWith(*_rewardData);
    _baseChestReward->GlowParticle->Object()->SetActive(false);  // it would shine around the cover
    const auto [scale, position] = PlacementOf(*_rewardData);
    _baseChestReward->Object()->SetLocalScale(scale);
    _baseChestReward->Object()->SetLocalPosition(position);
}

BaseChestReward* DailyBonusEntry::Icon() const { return _baseChestReward.Get(); }
