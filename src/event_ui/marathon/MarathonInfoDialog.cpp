#include "event_ui/marathon/MarathonInfoDialog.h"

#include "app/ui/widgets/ProgressBar.h"
#include "engine/text/Text.h"
#include "event_ui/marathon/MarathonRewardIcon.h"
#include "events/marathon/MarathonEventService.h"

REGISTER_COMPONENT(MarathonInfoDialog);

void MarathonInfoDialog::Describe(Description<MarathonInfoDialog>& d) {
    d.Base<EventInfoDialog>();
    FIELDS(Bar, RewardIcon, LastRewardText);
}

void MarathonInfoDialog::Initialize() {
    const MarathonEventService& marathon = MarathonEventService::Instance();
    const int step = marathon.CurrentStep();
    RewardIcon->SetReward(marathon.GetStepReward(step), step);
    Bar->Set(marathon.CurrentProgress(), marathon.GetStepTarget(step));
    if (const auto prize = marathon.GetStepReward(marathon.GetTotalStepCount() - 1))
        LastRewardText->SetText(Format("Grand\nPrize\n{0}", prize->Amount));
    InitializeEventInfo(UserFlowAction::MarathonInfoDialogButton,
                        [] { return MarathonEventService::Instance().RemainingTime(); });
}
