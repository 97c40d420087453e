#include "events/trophy_tournament/TrophyTournamentAnalyticsHelper.h"

#include "analytics/events/LiveEventEvents.h"
#include "data/stores/UserPropertiesDao.h"
#include "events/trophy_tournament/TrophyTournamentEventService.h"

static constexpr const char* ResultSentKey = "last_tt_result_send_event_id";

void TrophyTournamentAnalyticsHelper::SendEventEnterAnalyticsData(const TrophyTournamentMetaEntity& meta) {
    TessarAnalytics::SendTrophyTournamentEnterData(meta.Id, meta.GroupId);
}

void TrophyTournamentAnalyticsHelper::SendEventResultAnalyticsData(const TrophyTournamentMetaEntity& meta) {
    const int eventId = TrophyTournamentEventService::GetEventIdFromGroupId(meta.GroupId);
    if (UserPropertiesDao::Instance().GetKey(ResultSentKey, 0) == eventId)
        return LogManager::LogWarning(LogTag::TrophyTournament,
                                      Format("Result evt already send for eventId: {0}", eventId));
    UserPropertiesDao::Instance().SetKey(ResultSentKey, std::to_string(eventId));
    TessarAnalytics::SendTrophyTournamentResultData(meta.Id, meta.GroupId, meta.Rank, meta.Progress);
}

void TrophyTournamentAnalyticsHelper::SendEventRewardClaimAnalyticsData(const TrophyTournamentMetaEntity& meta,
                                                                        const RewardList& rewards) {
    TessarAnalytics::SendTrophyTournamentRewardClaimData(meta.Id, meta.GroupId, meta.Rank, rewards);
}
