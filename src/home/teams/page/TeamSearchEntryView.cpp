#include "home/teams/page/TeamSearchEntryView.h"

#include "app/ui/touch/ActionButton.h"
#include "home/teams/PlayerText.h"
#include "home/teams/TeamDataUtils.h"
#include "home/teams/badges/TeamBadgeView.h"
#include "home/teams/dialogs/TeamInfoDialog.h"

REGISTER_COMPONENT(TeamSearchEntryView);

void TeamSearchEntryView::Describe(Description<TeamSearchEntryView>& d) {
    d.Base<PoolableScrollEntryViewBase>();
    FIELDS(TeamName, MemberCount, Badge, JoinButton);
}

void TeamSearchEntryView::Initialize(const std::shared_ptr<TeamSearchEntryData>& data) {
    TeamName->SetText(PlayerText::Name(data->TeamMetaData.name()));
    MemberCount->SetText(TeamDataUtils::MemberCountText(data->TeamMetaData.count()));
    Badge->SetBadge(data->TeamMetaData.badgeid());
    JoinButton->AssignAction(UserFlowAction::TeamSearchEntryJoinButton, [data] {
        TeamInfoDialog::Open(data->TeamMetaData, data->TriggerChannel, data->CreationTime);
    });
}
