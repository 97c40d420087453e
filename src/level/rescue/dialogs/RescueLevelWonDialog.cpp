/*
 * Supplies the coin amount, the animation and the continue action of a won rescue level.
 */
#include "level/rescue/dialogs/RescueLevelWonDialog.h"

#include "data/rewards/RewardDataUtils.h"
#include "engine/animation/Animator.h"
#include "home/rewards/CoinCollectFlowTask.h"

REGISTER_COMPONENT(RescueLevelWonDialog);

int RescueLevelWonDialog::CoinReward() const { return RewardDataUtils::GetRescueLevelRewardData()->Amount; }

void RescueLevelWonDialog::PlayPrimaryRewardAnimation() { Animator->PlayAt("RescueLevelWonAnimation", 0); }

void RescueLevelWonDialog::AssignContinueAction() {
    // At home, a flow task shows the coins being collected. Otherwise the next level opens
    // directly, without that task.
    if (CanOpenMainScene())
        std::make_shared<CoinCollectFlowTask>(CoinReward())->Register({.checkAlreadyCompleted = true});
    else
        OpenNextLevel();
}
