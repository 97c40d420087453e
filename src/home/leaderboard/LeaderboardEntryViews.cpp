#include "home/leaderboard/LeaderboardEntryViews.h"

#include "app/ui/touch/ActionButton.h"
#include "data/user/UserService.h"
#include "home/leaderboard/RankView.h"
#include "home/leaderboard/ViewTeamButton.h"
#include "home/teams/PlayerText.h"
#include "home/teams/SocialService.h"
#include "home/teams/TeamDataUtils.h"
#include "home/teams/badges/TeamBadgeView.h"
#include "protocol/core/teamData.pb.h"

REGISTER_COMPONENT(UserLeaderboardEntryView);
REGISTER_COMPONENT(AchievementLeaderboardEntryView);
REGISTER_COMPONENT(TeamLeaderboardEntryView);

/// The ranking may be older than the player's own team, so the player's row shows the current one.
static Messages::TeamMetaData GetUserCorrectedTeamInfo(const Messages::UserDetailMetaData& user) {
    UserService& player = UserService::Instance();
    Messages::TeamMetaData team;
    if (user.userid() == player.UserId() && user.teamid() != player.TeamId()) {
        const auto current = SocialService::Instance().TeamData();
        team.set_teamid(player.TeamId());
        team.set_badgeid(current ? current->teammetadata().badgeid() : -1);
        if (current) team.set_name(current->teammetadata().name());
    } else {
        team.set_teamid(user.teamid());
        team.set_badgeid(user.teambadgeid());
        team.set_name(user.teamname());
    }
    return team;
}

void LeaderboardEntryViewBase::Describe(Description<LeaderboardEntryViewBase>& d) {
    d.Base<PoolableScrollEntryViewBase>();
    FIELDS(Rank, TeamBadge, TeamNameText, ActionButton);
}

void LeaderboardEntryViewBase::SetRankAndTeam(int rank, const Messages::TeamMetaData& team) {
    const bool hasTeam = team.teamid() > 0;
    Rank->SetRank(rank);
    TeamBadge->SetBadge(hasTeam ? team.badgeid() : -1);
    TeamBadge->Frame->SetAlpha(hasTeam ? 1 : 0.2f);
    TeamNameText->SetText(PlayerText::Name(team.name()));
    ActionButton->SoundEnabled = ActionButton->HapticEnabled = hasTeam;
    ActionButton->AssignAction([this, team, hasTeam] {
        ViewTeamButtonService& bubble = ViewTeamButtonService::Instance();
        hasTeam ? bubble.ToggleButton(Object()->Position(), team) : bubble.HideButton(true);
    });
}

void IndividualLeaderboardEntryViewBase::Describe(Description<IndividualLeaderboardEntryViewBase>& d) {
    d.Base<LeaderboardEntryViewBase>();
    FIELD(NicknameText);
}

void IndividualLeaderboardEntryViewBase::Initialize(const std::shared_ptr<UserLeaderboardEntryData>& data) {
    SetRankAndTeam(data->Rank, GetUserCorrectedTeamInfo(data->Item));
    UserService& player = UserService::Instance();
    const bool isUnnamedPlayer = data->Item.nickname().empty() && data->Item.userid() == player.UserId();
    NicknameText->SetText(
        PlayerText::Name(isUnnamedPlayer ? player.GetNicknameWithPlaceholder() : data->Item.nickname()));
    NicknameText->Object()->SetLocalY(TeamNameText->GetText().empty() ? 0 : 0.26f);
}

void UserLeaderboardEntryView::Describe(Description<UserLeaderboardEntryView>& d) {
    d.Base<IndividualLeaderboardEntryViewBase>();
    FIELDS(TrophyContainer, CLProgressText, LevelText);
}

void UserLeaderboardEntryView::Initialize(const std::shared_ptr<UserLeaderboardEntryData>& data) {
    IndividualLeaderboardEntryViewBase::Initialize(data);
    LevelText->SetText(std::to_string(data->Item.level()));
    TrophyContainer->SetActive(data->Item.clprogress() >= 0);
    CLProgressText->SetText(std::to_string(data->Item.clprogress()));
}

void AchievementLeaderboardEntryView::Describe(Description<AchievementLeaderboardEntryView>& d) {
    d.Base<IndividualLeaderboardEntryViewBase>();
    FIELD(AchievementText);
}

void AchievementLeaderboardEntryView::Initialize(const std::shared_ptr<UserLeaderboardEntryData>& data) {
    IndividualLeaderboardEntryViewBase::Initialize(data);
    AchievementText->SetText(std::to_string(data->Item.achievementcount()));
}

void TeamLeaderboardEntryView::Describe(Description<TeamLeaderboardEntryView>& d) {
    d.Base<LeaderboardEntryViewBase>();
    FIELDS(MembersText, ScoreText);
}

void TeamLeaderboardEntryView::Initialize(const std::shared_ptr<TeamLeaderboardEntryData>& data) {
    SetRankAndTeam(data->Rank, data->Item);
    MembersText->SetText(TeamDataUtils::MemberCountText(data->Item.count()));
    ScoreText->SetText(std::to_string(data->Item.score()));
}
