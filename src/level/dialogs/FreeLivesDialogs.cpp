#include "level/dialogs/FreeLivesDialogs.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/ui/touch/ActionButton.h"
#include "home/MainSceneUI.h"
#include "home/pages/Pages.h"

REGISTER_COMPONENT(FreeLivesAskLivesDialog);
REGISTER_COMPONENT(FreeLivesJoinTeamDialog);

void FreeLivesAbstractDialog::Describe(Description<FreeLivesAbstractDialog>& d) {
    d.Base<DialogBase>();
    d.Field("ActionButton", &FreeLivesAbstractDialog::ActionButton);
    d.Field("CloseButton", &FreeLivesAbstractDialog::CloseButton);
}

void FreeLivesAbstractDialog::Initialize() {
    ActionButton->AssignAction([this] { MoveToSocialPage(); });
    CloseButton->AssignAction([this] { DefaultCloseButtonAction(); });
}

void FreeLivesAbstractDialog::MoveToSocialPage() {
    UserFlowStatisticsService::Instance().CurrentAction = GetActionButtonFlowAction();
    Close(true, true);
    MainSceneUI::Instance().ChangePage(Pages::SocialPageIndex, true);
}
