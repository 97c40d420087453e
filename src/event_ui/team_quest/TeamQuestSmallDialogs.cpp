/*
 * Behaviour of three small team quest dialogs: one moves the player to the social page and queues
 * the info dialog, one lets yes close it only while there is a network, and one stores which
 * event's tutorial has been shown.
 */
#include "event_ui/team_quest/TeamQuestSmallDialogs.h"

#include "app/platform/NetworkUtils.h"
#include "app/ui/touch/ActionButton.h"
#include "event_ui/team_quest/TeamQuestFlowTasks.h"
#include "events/team_quest/TeamQuestEventService.h"
#include "home/MainSceneUI.h"
#include "home/pages/Pages.h"
#include "tutorials/MainTutorialService.h"

REGISTER_COMPONENT(TeamQuestJoinTeamDialog);
REGISTER_COMPONENT(TeamQuestLeaveConfirmDialog);
REGISTER_COMPONENT(TeamQuestTutorialDialog);

void TeamQuestJoinTeamDialog::Describe(Description<TeamQuestJoinTeamDialog>& d) {
    d.Base<DialogBase>();
    FIELD(ActionButton);
}

void TeamQuestJoinTeamDialog::Initialize() {
    ActionButton->AssignAction(UserFlowAction::TeamQuestJoinTeamButton, [this] { MoveToSocialPage(); });
}

void TeamQuestJoinTeamDialog::MoveToSocialPage() {
    Close();
    MainSceneUI::Instance().ChangePage(Pages::SocialPageIndex, true);
    // The task takes the id of the event that is current at the press, and is registered after the
    // page change has been requested.
    std::make_shared<TeamQuestShowInfoDialogFlowTask>(TeamQuestEventService::Instance().CurrentEventId())
        ->TryRegister();
}

bool TeamQuestLeaveConfirmDialog::CanCloseOnYesButton() const { return NetworkUtils::IsThereConnection(); }

void TeamQuestTutorialDialog::SetTutorialShown() {
    // Storing the id rather than a flag ties the mark to this one event.
    MainTutorialService::SetTeamQuestLastShownTutorialEventId(
        std::to_string(TeamQuestEventService::Instance().CurrentEventId()));
}
