#include "home/parties/PartyRewardIcons.h"

#include "engine/particles/ParticleSystem.h"
#include "home/rewards/contents/BaseChestReward.h"
#include "home/rewards/views/RewardBase.h"
#include "parties/puzzle/PuzzleService.h"
#include "parties/reflex/ReflexPartyService.h"

REGISTER_COMPONENT(PartyRewardIcons);

void PartyRewardIcons::Describe(Description<PartyRewardIcons>& d) {
    FIELDS(IsReflexParty, RewardTransforms, IconScale, SortingOffset);
}

void PartyRewardIcons::OnCreate() {
    const RewardList rewards = IsReflexParty ? ReflexPartyService::RewardData() : PuzzleService::PuzzleRewardData();
    for (size_t i = 0; i < std::min(rewards.size(), RewardTransforms.size()); ++i) {
        BaseChestReward& icon =
            *Instantiate(RewardBase::GetChestRewardTemplate(rewards[i]->RewardType), RewardTransforms[i].Get());
        for (ParticleSystem* const particles : icon.GetParticles())
            if (particles) particles->Object()->SetActive(false);
        icon.InitializeWith(*rewards[i]);
        icon.Object()->SetLocalScale(icon.Object()->LocalScale() * IconScale);
        icon.Object()->SetLocalPosition(Vec3());
        icon.SetSortingOffset({SortingLayerUtils::DialogLayerId, SortingOffset});
    }
}
