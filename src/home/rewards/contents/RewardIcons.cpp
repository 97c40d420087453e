/*
 * Turns chest items into motionless icons by instantiating their usual templates and switching the
 * particles off.
 */
#include "home/rewards/contents/RewardIcons.h"

#include "engine/particles/ParticleSystem.h"
#include "home/rewards/contents/BaseChestReward.h"
#include "home/rewards/views/RewardBase.h"

void ShowRewardIcons(const RewardList& rewards, const std::vector<Ref<SceneObject>>& slots, int sortingOffset) {
    // The shorter list sets the limit: five rewards in three slots show the first three, and spare
    // slots stay as they are.
    for (size_t i = 0; i < std::min(rewards.size(), slots.size()); ++i) {
        BaseChestReward& icon =
            *Instantiate(RewardBase::GetChestRewardTemplate(rewards[i]->RewardType), slots[i].Get());
        for (ParticleSystem* const particles : icon.GetParticles())
            if (particles) particles->Object()->SetActive(false);
        icon.InitializeWith(*rewards[i]);
        icon.SetSortingOffset({SortingLayerUtils::DialogLayerId, sortingOffset});
    }
}
