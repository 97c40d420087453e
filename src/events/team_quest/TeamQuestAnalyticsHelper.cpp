#include "events/team_quest/TeamQuestAnalyticsHelper.h"

#include "analytics/events/LiveEventEvents.h"
#include "data/stores/UserPropertiesDao.h"
#include "data/user/UserService.h"
#include "events/team_quest/TeamQuestEventService.h"
#include "home/teams/SocialService.h"
#include "protocol/core/teamData.pb.h"

using Helper = TeamQuestAnalyticsHelper;

static constexpr const char* ResultSentKey = "last_team_quest_result_send_event_id";
static constexpr int LeftByCancel = 0, LeftBySwitch = 1;

static TeamQuestEventService& Quest() { return TeamQuestEventService::Instance(); }
static int64_t TeamId() { return UserService::Instance().TeamId(); }

/// Returns the quest and its position in the event, or an empty quest and -1.
static std::pair<TeamQuestQuestData, int> FindQuest(TeamQuestQuestType type) {
    const std::vector<TeamQuestQuestData> quests = Quest().TeamQuestModels();
    const auto found = std::ranges::find(quests, int(type), &TeamQuestQuestData::QuestType);
    if (found == quests.end()) return {{}, -1};
    return {*found, int(found - quests.begin())};
}

bool Helper::CanSendLevelStartEnd() {
    return Quest().IsPlaying() && Quest().ActiveQuestType() != TeamQuestQuestType::None;
}

TeamQuestProgressData Helper::GetProgressDataForActiveQuest() {
    return {Quest().ActiveQuestType(), Quest().ActiveQuestProgress()};
}

JsonTeamQuestCardData Helper::GetJsonTeamQuestInnerCardData() {
    const TeamQuestProgressData held = GetProgressDataForActiveQuest();
    const auto [quest, index] = FindQuest(held.Type);
    return {EnumName(held.Type), index, quest.Target, held.Progress, quest.Coin};
}

JsonTeamQuestCardData Helper::GetActiveTeamQuestCardData() {
    return CanSendLevelStartEnd() ? GetJsonTeamQuestInnerCardData() : JsonTeamQuestCardData("None", -1, -1, -1, -1);
}

void Helper::SendTeamQuestEnter() { TessarAnalytics::SendTeamQuestEnter(Quest().CurrentEventId(), TeamId()); }

void Helper::SendQuestOperationAnalytics(TeamQuestOperationType operation, const TeamQuestProgressData& old) {
    using enum TeamQuestOperationType;
    if (operation == Reserve) TessarAnalytics::SendTeamQuestQuestSelected(Quest().CurrentEventId(), TeamId());
    if (operation != Cancel && operation != Switch) return;
    const auto [quest, index] = FindQuest(old.Type);
    TessarAnalytics::SendTeamQuestQuestLeave(Quest().CurrentEventId(), TeamId(),
                                             operation == Cancel ? LeftByCancel : LeftBySwitch, old.Type, index,
                                             quest.Target, old.Progress, quest.Coin);
}

void Helper::SendTeamQuestClaim() { TessarAnalytics::SendTeamQuestQuestClaim(Quest().CurrentEventId(), TeamId()); }

void Helper::SendTeamQuestChestClaim(int rank) {
    TessarAnalytics::SendTeamQuestChestClaim(Quest().CurrentEventId(), TeamId(), rank);
}

bool Helper::WasResultSent(int64_t eventId) {
    return UserPropertiesDao::Instance().GetKey(ResultSentKey, 0) == eventId;
}

Routine Helper::TrySendTeamQuestResult() {
    const int64_t eventId = Quest().CurrentEventId(), teamId = TeamId(), playerId = UserService::Instance().UserId();
    std::map<int64_t, int> counts = Quest().GetContributionCounts();
    const int ownCount = counts[playerId];
    const int rank = int(std::ranges::count_if(counts, [=](const auto& member) { return member.second > ownCount; }));
    const std::string chestProgress =
        Format("{0}/{1}", Quest().GetLargestClaimableChestForTeam(), Quest().CurrentChestTargets().size());

    co_await Until([] { return SocialService::Instance().TeamData() != nullptr; });
    if (UserService::Instance().UserId() != playerId) co_return;
    UserPropertiesDao::Instance().SetKey(ResultSentKey, std::to_string(eventId));
    TessarAnalytics::SendTeamQuestResult(eventId, teamId, rank, chestProgress,
                                         SocialService::Instance().TeamData()->teammembers_size());
}
