#include "home/teams/dialogs/TeamMemberEntryView.h"

#include "app/dialog/DialogService.h"
#include "app/ui/text/TextFitHelper.h"
#include "app/ui/touch/ActionButton.h"
#include "home/leaderboard/RankView.h"
#include "home/teams/PlayerText.h"
#include "home/teams/TeamDataUtils.h"

REGISTER_COMPONENT(TeamMemberEntryView);

void TeamMemberEntryView::Describe(Description<TeamMemberEntryView>& d) {
    d.Base<PoolableScrollEntryViewBase>();
    FIELDS(Rank, Nickname, HelpAmount, Level, ChampionsLeagueProgress, ChampionsLeagueProgressContainer,
           LeaderContainer, KickButton);
}

void TeamMemberEntryView::Initialize(const std::shared_ptr<TeamMemberEntryData>& data) {
    const auto& member = data->MemberData;
    const bool isLeader = member.rank() == TeamDataUtils::LeaderRank;
    Rank->SetRank(data->Order + 1);
    TextFitHelper::FitTextToWidth(*Nickname, PlayerText::Name(member.nickname()));
    Nickname->Object()->SetLocalY(isLeader ? 0.24f : 0);
    LeaderContainer->SetActive(isLeader);
    HelpAmount->SetText(std::to_string(member.helps()));
    Level->SetText(std::to_string(member.level()));
    ChampionsLeagueProgressContainer->SetActive(member.clprogress() >= 0);
    ChampionsLeagueProgress->SetText(std::to_string(member.clprogress()));

    KickButton->SoundEnabled = KickButton->HapticEnabled = KickButton->Enabled = bool(data->OnEntryClicked);
    KickButton->AssignAction([this, data] {
        if (data->OnEntryClicked) data->OnEntryClicked(Object()->Position(), data->MemberData.userid());
    });
    FollowDialogOrder();
}

/// A pooled row may come from a dialog at another level of the stack.
void TeamMemberEntryView::FollowDialogOrder() {
    const int level = KickButton->BackgroundSprite->Order() / DialogService::DialogMaxRendererCount;
    const int difference =
        DialogBase::GetSortingOrderDiff(Object()->GetComponentAbove<DialogBase>()->DialogSortingOrder - level);
    if (difference == 0) return;
    for (Sortable* const part : Object()->GetComponentsBelow<Sortable>(Inactive::Include)) part->ShiftOrder(difference);
}
