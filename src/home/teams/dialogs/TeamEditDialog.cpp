/*
 * Edits a team's metadata and sends the result. Initialize copies the team and fills the editor
 * from it; a tap on the save button reads the editor back, puts the social page into its loading
 * view, sends the update and closes the dialog.
 */
#include "home/teams/dialogs/TeamEditDialog.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/log/LogManager.h"
#include "app/ui/touch/ActionButton.h"
#include "home/pages/SocialPage.h"
#include "home/teams/SocialService.h"
#include "home/teams/dialogs/TeamMetaDataContainer.h"

REGISTER_COMPONENT(TeamEditDialog);

void TeamEditDialog::Describe(Description<TeamEditDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(SaveButton, TeamMetaDataContainer);
}

void TeamEditDialog::Initialize(const Messages::TeamData& teamData) {
    _teamData = teamData;
    SaveButton->AssignAction([this] { TrySaveTeamChanges(); });
    TeamMetaDataContainer->Initialize();
    TeamMetaDataContainer->SetTeamMetaData(teamData.teammetadata());
}

void TeamEditDialog::TrySaveTeamChanges() {
    // Without a result nothing is sent and the dialog stays open.
    std::optional<Messages::TeamMetaData> changes = TeamMetaDataContainer->GetTeamMetaData();
    if (!changes)
        return LogManager::LogError(LogTag::Social, "Team edit changes are null! Will not send team edit command.");
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::TeamEditDialogSaveButton;
    // Badge and name come from the stored team, so saving here leaves both as they were when the
    // dialog opened.
    changes->set_badgeid(_teamData.teammetadata().badgeid());
    changes->set_name(_teamData.teammetadata().name());
    SocialPage::Find()->SetPageView(SocialPageViewType::Loading);
    SocialService::Instance().UpdateTeam(_teamData, *changes,
                                         [](int status) { SocialService::Instance().RefreshSocialPageAfter(status); });
    Close();
}
