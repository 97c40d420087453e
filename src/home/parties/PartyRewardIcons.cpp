/*
 * Picks the reward list by the flag when the component is created, and hands it with the slots and
 * the sorting offset to the shared icon helper.
 */
#include "home/parties/PartyRewardIcons.h"

#include "home/rewards/contents/RewardIcons.h"
#include "parties/puzzle/PuzzleService.h"
#include "parties/reflex/ReflexPartyService.h"

REGISTER_COMPONENT(PartyRewardIcons);

void PartyRewardIcons::Describe(Description<PartyRewardIcons>& d) {
    FIELDS(IsReflexParty, RewardTransforms, SortingOffset);
}

void PartyRewardIcons::OnCreate() {
    ShowRewardIcons(IsReflexParty ? ReflexPartyService::RewardData() : PuzzleService::PuzzleRewardData(),
                    RewardTransforms, SortingOffset);
}
