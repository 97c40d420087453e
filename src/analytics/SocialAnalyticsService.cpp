#include "analytics/SocialAnalyticsService.h"

#include "analytics/events/EventBasics.h"
#include "analytics/payloads/JsonBaseData.h"
#include "analytics/payloads/JsonRewardPackInfo.h"
#include "analytics/payloads/LocationUtils.h"
#include "app/platform/Settings.h"
#include "backend/web/PingUtils.h"
#include "data/inbox/InboxService.h"
#include "data/rewards/RewardType.h"
#include "data/user/UserService.h"
#include "engine/util/Numbers.h"
#include "home/teams/SocialService.h"
#include "home/teams/TeamDataUtils.h"
#include "home/teams/chat/SocialLifeRequestService.h"
#include "protocol/core/teamData.pb.h"

using std::to_string;
using Tessar::Protobuf::Messages::TeamData;
using Tessar::Protobuf::Messages::TeamMetaData;
using TessarAnalytics::Send;

static std::string IdOf(const TeamData& team) { return to_string(team.teammetadata().teamid()); }
static std::string_view CountryOf(const TeamMetaData& team) { return LocationUtils::GetIsoName(int(team.location())); }

static int64_t LeaderIdOf(const TeamData& team) {
    const auto* const leader = TeamDataUtils::TeamLeader(team);
    return leader ? leader->userid() : -1;
}

static Json Profile(const TeamMetaData& team) {
    return With(JsonBaseData::Serialize(),
                {{"country", CountryOf(team)}, {"badge_id", team.badgeid()}, {"team_description", team.teamtext()}});
}

static Json WithStanding(Json payload, const TeamData& team) {
    return With(std::move(payload), {{"team_score", team.teammembers().empty() ? -1 : TeamDataUtils::TeamScore(team)},
                                     {"weekly_helps", team.teammetadata().helpcount()}});
}

// ---- teams ----

void SocialAnalyticsService::SendCreateTeamData(int64_t teamId, const TeamMetaData& teamMetaData) {
    Send({.n = "TeamCreate",
          .v = teamMetaData.closed(),
          .st1 = to_string(teamId),
          .st2 = teamMetaData.name(),
          .st3 = to_string(teamMetaData.level())},
         Profile(teamMetaData));
}

void SocialAnalyticsService::SendJoinTeamData(const TeamData& teamData, const std::string& method, int channel) {
    Send({.n = "TeamJoin",
          .v = teamData.teammetadata().count() + 1,
          .st1 = IdOf(teamData),
          .st2 = method,
          .st3 = to_string(channel)},
         WithStanding(Profile(teamData.teammetadata()), teamData));
}

void SocialAnalyticsService::SendLeaveTeamData(const TeamData& teamData, const std::string& method) {
    Send({.n = "TeamLeave", .v = teamData.teammetadata().count() - 1, .st1 = IdOf(teamData), .st2 = method},
         With(WithStanding(Profile(teamData.teammetadata()), teamData), {{"team_leader_id", LeaderIdOf(teamData)}}));
}

void SocialAnalyticsService::SendTeamLeaderActionData(const TeamData& teamData, int64_t targetUserId,
                                                      const std::string& action) {
    Send({.n = "TeamLeaderAction",
          .v = int(targetUserId),
          .st1 = IdOf(teamData),
          .st2 = to_string(LeaderIdOf(teamData)),
          .st3 = action},
         WithStanding(With(JsonBaseData::Serialize(), {{"team_description", teamData.teammetadata().teamtext()}}),
                      teamData));
}

void SocialAnalyticsService::SendEditTeamData(const TeamData& teamData, const TeamMetaData& oldTeamMetaData) {
    const TeamMetaData& edited = teamData.teammetadata();
    Send({.n = "TeamEdit",
          .v = edited.closed(),
          .st1 = IdOf(teamData),
          .st2 = to_string(LeaderIdOf(teamData)),
          .st3 = to_string(edited.level())},
         With(Profile(edited), {{"country", CountryOf(oldTeamMetaData)},
                                {"required_level_before", oldTeamMetaData.level()},
                                {"team_description_before", oldTeamMetaData.teamtext()},
                                {"team_type_before", oldTeamMetaData.closed()}}));
}

void SocialAnalyticsService::SendSearchData(const std::string& searchTerm) {
    Send({.n = "Search", .st1 = searchTerm}, JsonBaseData::Serialize());
}

void SocialAnalyticsService::SendSuggestedTeamFullData(int64_t teamId, int64_t timePassed) {
    Send({.n = "SuggestedTeamFull", .st1 = to_string(teamId), .st2 = to_string(timePassed)}, JsonBaseData::Serialize());
}

int SocialAnalyticsService::GetTeamMemberCount() const {
    SocialService& social = SocialService::Instance();
    return social.DoesSocialFeaturesAvailable() && social.TeamData() ? social.TeamData()->teammembers_size() : 0;
}

// ---- lives ----

static Json LifeAskData(const TeamData& team, int onlineCount) {
    return With(JsonBaseData::Serialize(), {{"country", CountryOf(team.teammetadata())},
                                            {"online_count", onlineCount},
                                            {"team_member_count", team.teammembers_size()},
                                            {"weekly_helps", team.teammetadata().helpcount()}});
}

void SocialAnalyticsService::SendLifeAskData() {
    const auto team = SocialService::Instance().TeamData();
    if (!team) return;
    Send({.n = "LifeAsk",
          .v = team->teammembers_size(),
          .st1 = IdOf(*team),
          .st2 = to_string(UserService::Instance().UserId()),
          .st3 = to_string(InboxService::Instance().GetCount())},
         LifeAskData(*team, _onlineUserCount));
}

void SocialAnalyticsService::SendLifeHelpData(int64_t targetUserId) {
    const auto team = SocialService::Instance().TeamData();
    if (!team) return;
    Json rewards;
    constexpr int coins = SocialLifeRequestService::LifeRequestHelpRewardCoins;
    rewards.Add(JsonRewardPackInfo(RewardType::Coin, coins, false).Serialize());
    Send({.n = "LifeHelp", .v = team->teammembers_size(), .st1 = IdOf(*team), .st2 = to_string(targetUserId)},
         With(LifeAskData(*team, _onlineUserCount), {{"rewards", rewards}}));
}

void SocialAnalyticsService::SendLifeInboxErrorData(const std::string& errorReason) {
    const auto team = SocialService::Instance().TeamData();
    if (!team) return;
    Send({.n = "LifeInboxError", .st1 = IdOf(*team), .st2 = Settings::Get("socket"), .st3 = errorReason},
         JsonBaseData::Serialize());
}

// ---- connection errors ----

static void SendWithPing(const char* name, int errorCode, const std::string& detail) {
    const AnalyticsEvent event{.n = name,
                               .l = TessarAnalytics::GetUserMainOrChampionsLeagueLevelNo(),
                               .st1 = to_string(errorCode),
                               .st2 = detail};
    PingUtils::RequestPing(
        [event](const Json& ping) { Send(event, With(JsonBaseData::Serialize(), {{"ping", ping}})); });
}

void SocialAnalyticsService::SendSocketCommandErrorData(int errorCode, float timeoutDuration) {
    SendWithPing("SocketCommandError", errorCode, NumberText(timeoutDuration));
}

void SocialAnalyticsService::SendSocketErrorData(int errorCode, const std::string& errorMessage) {
    SendWithPing("SocketError", errorCode, errorMessage);
}
