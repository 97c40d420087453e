/*
 * Sets up the question before leaving a team: No just closes, while Yes shows the loading view,
 * sends the request with the given trigger channel and closes.
 */
#include "home/teams/dialogs/TeamLeaveConfirmDialog.h"

#include "app/ui/touch/ActionButton.h"
#include "home/pages/SocialPage.h"
#include "home/teams/SocialService.h"

REGISTER_COMPONENT(TeamLeaveConfirmDialog);

void TeamLeaveConfirmDialog::Describe(Description<TeamLeaveConfirmDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(YesButton, NoButton);
}

void TeamLeaveConfirmDialog::Initialize(int triggerChannel) {
    NoButton->AssignAction(UserFlowAction::TeamLeaveConfirmNoButton, [this] { Close(); });
    YesButton->AssignAction(UserFlowAction::TeamLeaveConfirmYesButton, [this, triggerChannel] {
        SocialPage::Find()->SetPageView(SocialPageViewType::Loading);
        // Captures nothing, as the dialog closes before the answer arrives. Any status but success
        // passes false.
        SocialService::Instance().LeaveCurrentTeam(triggerChannel, [](int status) {
            SocialService::Instance().UpdateSocialPageView(status == SocialService::ResultSuccess);
        });
        Close();
    });
}
