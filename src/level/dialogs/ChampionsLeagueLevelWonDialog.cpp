/*
 * Swaps the star of the won dialog for the trophies gained, and hands the coin reward to a flow
 * task when the player continues.
 */
#include "level/dialogs/ChampionsLeagueLevelWonDialog.h"

#include "engine/animation/Animator.h"
#include "engine/text/Text.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "home/rewards/CoinCollectFlowTask.h"

REGISTER_COMPONENT(ChampionsLeagueLevelWonDialog);

void ChampionsLeagueLevelWonDialog::Describe(Description<ChampionsLeagueLevelWonDialog>& d) {
    d.Base<LevelWonDialog>();
    FIELD(TrophyCountText);
}

void ChampionsLeagueLevelWonDialog::PlayPrimaryRewardAnimation() {
    // Set before the animation starts, so it doesn't reveal an old count; a gain of 5 reads x5.
    TrophyCountText->SetText(Format("x{0}", ChampionsLeagueEventService::Instance().GetProgressToGain()));
    Animator->PlayAt("ClaimChampionsLeagueTrophy", 0);
}

void ChampionsLeagueLevelWonDialog::AssignContinueAction() {
    std::make_shared<CoinCollectFlowTask>(CoinReward())->Register({.checkAlreadyCompleted = true});
}
