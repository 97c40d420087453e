#include "event_ui/duck_race/dialogs/DuckRaceJoinDialog.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/ui/touch/ActionButton.h"
#include "app/ui/widgets/CountdownLabel.h"
#include "device/AudioService.h"
#include "engine/text/Text.h"
#include "event_ui/duck_race/DuckRaceDialogHelper.h"
#include "events/duck_race/DuckRaceEventService.h"

REGISTER_COMPONENT(DuckRaceJoinDialog);
REGISTER_COMPONENT(DuckRaceTutorialDialog);

static DuckRaceEventService& Race() { return DuckRaceEventService::Instance(); }

void DuckRaceJoinDialog::Describe(Description<DuckRaceJoinDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(PlayButton, InfoButton, RemainingTimeText, InformationText);
}

void DuckRaceJoinDialog::Initialize() {
    PlayButton->AssignAction([this] { OnPlayButtonPressed(); });
    InfoButton->AssignAction([] { DuckRaceDialogHelper::ShowTutorialDialog(UserFlowAction::DuckRaceInfoButton); });
    AudioService::Instance().Play(AudioTag::Duck_Race_Start);
    RemainingTimeText->Run([] { return Race().IsFinished() ? 0 : Race().RemainingTime(); });
    InformationText->SetText(
        Format("Be the first to beat {0} levels and win amazing rewards!", Race().AnnouncedTarget()));
}

void DuckRaceJoinDialog::PlayShowAnimation() {
    if (std::exchange(_didPlayShowAnimation, true)) return OnShowAnimationCompleted();  // it may have been cut short
    DialogBase::PlayShowAnimation();
}

void DuckRaceJoinDialog::OnPlayButtonPressed() {
    DuckRaceDialogHelper::SkipNextHomeFlowState();
    Close();
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::DuckRaceJoinButton;
    if (DuckRaceDialogHelper::CheckConnection()) Race().StartJoinFlow(UserFlowAction::DuckRaceJoinButton);
}

void DuckRaceTutorialDialog::SetTutorialShown() { Race().SetTutorialShown(true); }
