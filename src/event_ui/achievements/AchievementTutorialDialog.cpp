#include "event_ui/achievements/AchievementTutorialDialog.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/dialog/DialogService.h"
#include "events/achievements/AchievementDataService.h"

REGISTER_COMPONENT(AchievementTutorialDialog);

void AchievementTutorialDialog::Open(UserFlowAction action) {
    UserFlowStatisticsService::Instance().CurrentAction = action;
    auto* const dialog = DialogService::Instance().CreateDialog<AchievementTutorialDialog>();
    if (!dialog) return;
    dialog->Initialize();
    dialog->Show({.overlay = true, .modalAlpha = BackdropAlpha});
}

void AchievementTutorialDialog::SetTutorialShown() { AchievementDataService::SetTutorialShown(true); }
