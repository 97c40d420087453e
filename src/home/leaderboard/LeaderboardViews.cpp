#include "home/leaderboard/LeaderboardViews.h"

#include "analytics/ab_tests/variants/ChampionsLeagueAbTestService.h"
#include "app/log/LogManager.h"
#include "app/ui/scroll/AddPooledRow.h"
#include "data/inventory/InventoryService.h"
#include "data/user/UserService.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "events/leaderboards/LeaderboardService.h"
#include "home/leaderboard/LeaderboardEntryViews.h"
#include "home/leaderboard/ViewTeamButton.h"
#include "home/pages/LeaderboardPage.h"
#include "home/pages/PageLayout.h"
#include "home/teams/SocialService.h"
#include "protocol/core/teamData.pb.h"
#include "protocol/core/teamsMetaData.pb.h"
#include "protocol/core/usersDetailMetaData.pb.h"

REGISTER_COMPONENT(UsersGlobalLeaderboardView);
REGISTER_COMPONENT(TeamsGlobalLeaderboardView);
REGISTER_COMPONENT(AchievementsGlobalLeaderboardView);
REGISTER_COMPONENT(NoConnectionLeaderboardView);

using Messages::UserDetailMetaData;

namespace {

template <class TView, class Message>
void AddRow(PoolableScrollContent& content, const std::string& templateName, int rank, const Message& item) {
    AddPooledRowOfFixedHeight<TView>(content, "UI/Pages/LeaderboardPage/" + templateName,
                                     std::make_shared<LeaderboardEntryData<Message>>(rank, item));
}

bool IsPlayer(const UserDetailMetaData& user) { return user.userid() == UserService::Instance().UserId(); }

/// Sets level and trophies as the player's group of the league's A/B test sees them.
void SetProgress(UserDetailMetaData& user, int level, int trophies, const LeagueSegments& segments) {
    const auto [shownLevel, shownTrophies] = segments.ShownProgress(level, trophies);
    user.set_level(shownLevel);
    user.set_clprogress(shownTrophies);
}

UserDetailMetaData MakePlayerEntry(const LeagueSegments& segments) {
    const auto team = SocialService::Instance().TeamData();
    UserDetailMetaData player;
    player.set_userid(UserService::Instance().UserId());
    player.set_nickname(UserService::Instance().Nickname());
    SetProgress(player, InventoryService::Instance().CurrentLevel(),
                ChampionsLeagueEventService::Instance().CurrentProgress(), segments);
    player.set_teamid(team ? team->teammetadata().teamid() : 0);
    player.set_teambadgeid(team ? team->teammetadata().badgeid() : -1);
    if (team) player.set_teamname(team->teammetadata().name());
    return player;
}

void Log(const std::string& line) { LogManager::LogInfo(LogTag::Leaderboard, line); }

}  // namespace

void LeaderboardBaseView::Describe(Description<LeaderboardBaseView>& d) {
    FIELDS(VerticalScrollableArea, ScrollContent);
}

LeaderboardPage& LeaderboardBaseView::Page() const { return *Object()->GetComponentAbove<LeaderboardPage>(); }

void LeaderboardBaseView::Initialize() {
    RegisterLeaderboardDataUpdate();
    ViewTeamButtonService::Instance().FollowList(*VerticalScrollableArea);
    PageLayout::FitWindow(*VerticalScrollableArea, Page().TabPanelBottom(), PageLayout::BottomSafePoint());
}

void LeaderboardBaseView::ShowInternal(bool show) {
    InnerView::ShowInternal(show);
    if (show) VerticalScrollableArea->ScrollContentToTop();
}

void LeaderboardBaseView::UpdateLeaderboardList(const std::function<void()>& addRows) {
    ViewTeamButtonService::Instance().HideButton(false);
    ScrollContent->RemoveAllChildren();
    addRows();
    if (Object()->IsActive()) VerticalScrollableArea->ScrollContentToTop();
}

// ---- players ----

void UsersGlobalLeaderboardView::RegisterLeaderboardDataUpdate() {
    Listen(LeaderboardService::Instance().OnUsersGlobalDataReceived,
           [this](const Messages::UsersDetailMetaData* received) {
               UpdateLeaderboardList([&] {
                   if (!received) return;
                   Messages::UsersDetailMetaData ranking = *received;
                   TryUpdateUserState(ranking);
                   const LeagueSegments segments = ChampionsLeagueAbTestService::Instance().Segments();
                   for (int rank = 0; UserDetailMetaData & user : *ranking.mutable_users()) {
                       SetProgress(user, user.level(), user.clprogress(), segments);
                       AddRow<UserLeaderboardEntryView>(
                           *ScrollContent, IsPlayer(user) ? "UserLeaderboardEntryPlayer" : "UserLeaderboardEntry",
                           ++rank, user);
                   }
               });
               Page().OnRankingUpdated(LeaderboardPageViewType::UsersGlobalLeaderboard);
           });
}

void UsersGlobalLeaderboardView::TryUpdateUserState(Messages::UsersDetailMetaData& ranking) {
    const LeagueSegments segments = ChampionsLeagueAbTestService::Instance().Segments();
    const auto scoreOf = [&](const UserDetailMetaData& user) {
        const auto [level, trophies] = segments.ShownProgress(user.level(), user.clprogress());
        return int64_t(level) + trophies;
    };
    auto& users = *ranking.mutable_users();
    const UserDetailMetaData player = MakePlayerEntry(segments);
    const int64_t score = scoreOf(player);
    if (users.empty() || scoreOf(*users.rbegin()) >= score) return;
    Log("User has enough score to be in players leaderboard.");

    int index = int(std::find_if(users.begin(), users.end(), IsPlayer) - users.begin());
    if (index < users.size()) {
        users[index].set_level(player.level());
        users[index].set_clprogress(player.clprogress());
    } else {
        LogManager::LogWarning(
            LogTag::Leaderboard,
            "User meta data does not exist in current players leaderboard data, creating new entry.");
        users[--index] = player;
    }

    // An entry never moves down: the server knows the player's score better than an old save does.
    if (std::any_of(users.begin() + index + 1, users.end(), [&](const auto& user) { return scoreOf(user) >= score; }))
        return Log("Player leaderboard entry index is untrusted, skipping index update.");
    for (; index > 0 && scoreOf(users[index - 1]) < score; --index) users.SwapElements(index - 1, index);
    Log(Format("User entry inserted to players leaderboard at index {0}.", index));
}

// ---- teams and achievements ----

void TeamsGlobalLeaderboardView::RegisterLeaderboardDataUpdate() {
    Listen(LeaderboardService::Instance().OnTeamsGlobalDataReceived, [this](const Messages::TeamsMetaData* ranking) {
        bool& isPlayerTeamListed = LeaderboardService::Instance().UserTeamEntryExistInCurrentLeaderboard;
        isPlayerTeamListed = false;
        UpdateLeaderboardList([&] {
            if (!ranking) return;
            for (int rank = 0; const Messages::TeamMetaData& team : ranking->teams()) {
                const bool isOwn = team.teamid() == UserService::Instance().TeamId();
                isPlayerTeamListed |= isOwn;
                AddRow<TeamLeaderboardEntryView>(
                    *ScrollContent, isOwn ? "TeamLeaderboardEntryPlayerTeam" : "TeamLeaderboardEntry", ++rank, team);
            }
        });
        Page().OnRankingUpdated(LeaderboardPageViewType::TeamsGlobalLeaderboard);
    });
}

void AchievementsGlobalLeaderboardView::RegisterLeaderboardDataUpdate() {
    Listen(LeaderboardService::Instance().OnAchievementsGlobalDataReceived,
           [this](const Messages::UsersDetailMetaData* ranking) {
               UpdateLeaderboardList([&] {
                   if (!ranking) return;
                   for (int rank = 0; const UserDetailMetaData& user : ranking->users())
                       AddRow<AchievementLeaderboardEntryView>(
                           *ScrollContent,
                           IsPlayer(user) ? "AchievementLeaderboardEntryPlayer" : "AchievementLeaderboardEntry", ++rank,
                           user);
               });
               Page().OnRankingUpdated(LeaderboardPageViewType::AchievementsGlobalLeaderboard);
           });
}

void NoConnectionLeaderboardView::Reload() { Object()->GetComponentAbove<LeaderboardPage>()->ReloadPage(); }
