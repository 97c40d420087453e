#include "home/daily_bonus/DailyBonusEntry.h"

#include "app/ui/widgets/StateLayout.h"
#include "engine/particles/ParticleSystem.h"
#include "home/daily_bonus/ScratchArea.h"
#include "home/rewards/contents/BaseChestReward.h"
#include "home/rewards/views/RewardBase.h"

REGISTER_COMPONENT(DailyBonusEntry);

void DailyBonusEntry::Describe(Description<DailyBonusEntry>& d) { FIELDS(ScratchArea, IconContainer); }

void DailyBonusEntry::Initialize(std::shared_ptr<RewardData> reward) {
    _rewardData = std::move(reward);
    _baseChestReward = Instantiate(RewardBase::GetChestRewardTemplate(_rewardData->RewardType), IconContainer.Get());
    _baseChestReward->InitializeWith(*_rewardData);
    _baseChestReward->GlowParticle->Object()->SetActive(false);  // it would shine around the cover
    const std::string type = EnumName(_rewardData->RewardType);
    StateLayout::Show(*IconContainer, type);
    if (_rewardData->IsUnlimited) StateLayout::Show(*IconContainer, "Unlimited" + type);
}

BaseChestReward* DailyBonusEntry::Icon() const { return _baseChestReward.Get(); }
