/*
 * Shows the coins that a rescue level pays, and wires up the buttons that play or skip it.
 */
#include "level/rescue/dialogs/RescueLevelInfoDialog.h"

#include "app/ui/touch/ActionButton.h"
#include "app/ui/widgets/NumberLabel.h"
#include "data/rewards/RewardDataUtils.h"
#include "data/user/UserService.h"
#include "home/panels/MainScenePlayButtonService.h"
#include "level/rescue/RescueApplicationService.h"

REGISTER_COMPONENT(RescueLevelInfoDialog);

void RescueLevelInfoDialog::Describe(Description<RescueLevelInfoDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(PlayButton, SkipButton, RewardText);
}

void RescueLevelInfoDialog::Initialize() {
    RewardText->Set(RewardDataUtils::GetRescueLevelRewardData()->Amount);
    PlayButton->AssignAction(UserFlowAction::RescueInfoDialogPlayButton, [this] {
        // If the level can't be started, the buttons stay active, so the player can try again or
        // skip.
        if (RescueApplicationService::Instance().PlayCurrentLevel()) SetInteractionsActive(false);
    });
    SkipButton->AssignAction(UserFlowAction::RescueLevelSkipButton, [this] {
        // Comes before the refresh of the play button, which could otherwise only see the old
        // value.
        UserService::Instance().UpdateLastPlayedExclusiveLevel();
        MainScenePlayButtonService::Instance().UpdateButtonState();
        Close();
    });
}
