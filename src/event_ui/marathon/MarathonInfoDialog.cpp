/*
 * Fills the marathon's info dialog from the event service: the step in progress with its bar, the
 * last step's reward as the grand prize, and the countdown.
 */
#include "event_ui/marathon/MarathonInfoDialog.h"

#include "app/ui/widgets/ProgressBar.h"
#include "engine/text/Text.h"
#include "event_ui/marathon/MarathonRewardIcon.h"
#include "events/marathon/MarathonEventService.h"

REGISTER_COMPONENT(MarathonInfoDialog);

void MarathonInfoDialog::Describe(Description<MarathonInfoDialog>& d) {
    d.Base<EventInfoDialog>();
    FIELDS(Bar, RewardIcon, LastRewardIcon, LastRewardText, LastRewardCoins);
}

void MarathonInfoDialog::Initialize() {
    const MarathonEventService& marathon = MarathonEventService::Instance();
    const int step = marathon.CurrentStep();
    RewardIcon->SetReward(marathon.GetStepReward(step), step);
    Bar->Set(marathon.CurrentProgress(), marathon.GetStepTarget(step));
    // Steps count from 0, so of 10 steps the last is 9.
    const int lastStep = marathon.GetTotalStepCount() - 1;
    // Without a last reward the template's own prize stays. For 500 coins the text ends in 500 and
    // the coin object replaces the icon.
    if (const auto prize = marathon.GetStepReward(lastStep)) {
        const bool isCoins = prize->RewardType == RewardType::Coin;
        LastRewardText->SetText(isCoins ? Format("Grand\nPrize\n{0}", prize->Amount) : "Grand\nPrize");
        LastRewardCoins->SetActive(isCoins);
        LastRewardIcon->Object()->SetActive(!isCoins);
        LastRewardIcon->SetReward(prize, lastStep);
    }
    InitializeEventInfo(UserFlowAction::MarathonInfoDialogButton,
                        [] { return MarathonEventService::Instance().RemainingTime(); });
}
