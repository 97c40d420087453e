/*
 * Builds the race's enter, result and reward claim events from the current try, the player's rank
 * and the names of the start, end and current levels. A place is named by its level number on the
 * main path and as `Stage_n` in the champions league. Sending a result stores the race id, which
 * `ShouldSendResultData` compares with the current one. The sending method does not check this
 * itself, so callers ask first.
 */
#include "events/duck_race/DuckRaceAnalyticsHelper.h"

#include "analytics/ab_tests/variants/ChampionsLeagueAbTestService.h"
#include "analytics/events/LiveEventEvents.h"
#include "data/inventory/InventoryService.h"
#include "data/stores/UserPropertiesDao.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "events/duck_race/DuckRaceEventService.h"
#include "events/duck_race/DuckRaceProgressService.h"
#include "protocol/events/duckRaceInfoMeta.pb.h"

static constexpr const char* ReportedRaceIdKey = "last_duck_race_result_send_race_id";

static const DuckRaceEventService& Race() { return DuckRaceEventService::Instance(); }
static const DuckRaceMetaEntity& Try() { return *Race().CurrentTry(); }
static int PlayerRank() { return DuckRaceProgressService::Instance().GetCurrentPlayerProgress().rank; }

static std::string StageName(int64_t stage) { return Format("Stage_{0}", stage); }
static std::string LevelName(int level, int stage) { return stage < 1 ? std::to_string(level) : StageName(stage); }
static std::string GetStartLevel() { return LevelName(Try().StartMainLevel, Try().StartClLevel); }

static std::string GetCurrentLevel() {
    return LevelName(InventoryService::Instance().CurrentLevel(),
                     ChampionsLeagueEventService::Instance().CurrentStage());
}

// Names the place where the race ends, which may lie past the main levels. Take a start at level
// 100 with 10 steps, so `endLevel` is 110. If `lastLevel` is 200, the result is "110". If it is
// 105 and the try began on the main path, it is 110 - 105 + 1, "Stage_6". A try that began at
// stage 4 ends at "Stage_14".
static std::string GetEndLevel() {
    const int64_t steps = Race().GetMaxStep(), endLevel = Try().StartMainLevel + steps;
    const int lastLevel = ChampionsLeagueAbTestService::Instance().GetClIncludedLastLevel();
    if (endLevel < lastLevel) return std::to_string(endLevel);
    return StageName(Try().StartClLevel == 0 ? endLevel - lastLevel + 1 : Try().StartClLevel + steps);
}

void DuckRaceAnalyticsHelper::SendEventEnterAnalyticsData(const Tessar::Protobuf::Messages::DuckRaceInfoMeta& info) {
    std::vector<int> competitors;
    for (const auto& opponent : info.opponents().opponents()) competitors.push_back(opponent.id());
    // Try count and difficulty are both taken from the one merged number in the reply, but the
    // level names come from the current try, which must already hold its start levels.
    TessarAnalytics::SendDuckRaceEnterData(info.eventid(), competitors, GetStartLevel(), GetEndLevel(),
                                           DuckRaceEventService::GetTryCount(info.trycount()),
                                           DuckRaceEventService::GetDifficulty(info.trycount()));
}

bool DuckRaceAnalyticsHelper::ShouldSendResultData() {
    return Race().IsFinished() && UserPropertiesDao::Instance().GetKey(ReportedRaceIdKey, 0) != Race().CurrentRaceId();
}

void DuckRaceAnalyticsHelper::SendEventResultAnalyticsData() {
    UserPropertiesDao::Instance().SetKey(ReportedRaceIdKey, std::to_string(Race().CurrentRaceId()));
    TessarAnalytics::SendDuckRaceResultData(Race().GetEventId(), PlayerRank(), GetStartLevel(), GetCurrentLevel(),
                                            Try().TryCount, Try().Difficulty);
}

void DuckRaceAnalyticsHelper::SendEventRewardClaimAnalyticsData(const RewardList& rewards) {
    TessarAnalytics::SendDuckRaceRewardClaimData(Race().GetEventId(), PlayerRank(), GetStartLevel(), GetCurrentLevel(),
                                                 Try().TryCount, Try().Difficulty, rewards);
}
