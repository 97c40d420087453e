/*
 * Builds the two analytics reports about a finished league. Both look up the player's trophies in
 * the standings first and send nothing if the standings are empty. The result report is also
 * checked against the id of the event reported last, which is kept in the user properties, while
 * the claim report goes out on each call.
 */
#include "events/champions_league/ChampionsLeagueAnalyticsHelper.h"

#include "analytics/events/LiveEventEvents.h"
#include "data/stores/UserPropertiesDao.h"
#include "data/user/UserService.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "protocol/events/championsLeagueInfoMeta.pb.h"

using Helper = ChampionsLeagueAnalyticsHelper;

static constexpr const char* ResultSentKey = "last_cl_result_send_event_id";

/// Returns the player's trophies, or 0 if the player is not listed. Logs an error and returns nullopt if nobody is.
static std::optional<int> FindProgress(const Helper::InfoMeta& info, const char* report) {
    if (info.participants().empty()) {
        LogManager::LogError(LogTag::ChampionsLeague,
                             Format("Info meta participant is null or empty for event {0} evt", report));
        return std::nullopt;
    }
    // A player who isn't listed is still reported, with 0 trophies.
    for (const auto& participant : info.participants())
        if (participant.userid() == UserService::Instance().UserId()) return participant.progress();
    return 0;
}

void Helper::SendEventRewardResultAnalyticsData(const InfoMeta& info) {
    const std::optional<int> progress = FindProgress(info, "result");
    // Leaves before the event is noted as sent, so a later call with filled standings can still
    // report it.
    if (!progress) return;
    const int eventId = ChampionsLeagueEventService::GetEventId(info.groupid());
    UserPropertiesDao& properties = UserPropertiesDao::Instance();
    if (properties.GetKey(ResultSentKey, 0) == eventId)
        return LogManager::LogInfo(LogTag::ChampionsLeague,
                                   Format("Result evt already send for eventId: {0}", eventId));
    // Noted before sending: if the game stops between the two steps, the report is lost rather
    // than sent twice.
    properties.SetKey(ResultSentKey, std::to_string(eventId));
    TessarAnalytics::SendChampionsLeagueResultData(eventId, info.groupid(), info.rank(), *progress);
}

void Helper::SendEventRewardClaimAnalyticsData(const InfoMeta& info, const RewardList& rewards) {
    if (const std::optional<int> progress = FindProgress(info, "claim"))
        TessarAnalytics::SendChampionsLeagueRewardClaimData(ChampionsLeagueEventService::GetEventId(info.groupid()),
                                                            info.groupid(), info.rank(), *progress, rewards);
}
