/*
 * Keeps a stored record for each league and merges the server's replies into it. The merges look
 * up the player among the participants and differ in what they may change: the whole standing, the
 * trophies alone, or values that have grown. They change the object only, so the caller has to
 * save it.
 */
#include "events/champions_league/ChampionsLeagueMetaDao.h"

#include "app/time/TimeService.h"
#include "data/user/UserService.h"
#include "protocol/events/championsLeagueInfoMeta.pb.h"

using Meta = ChampionsLeagueMetaEntity;

static void Warn(const std::string& line) { LogManager::LogWarning(LogTag::ChampionsLeague, line); }

/// Warns and returns null if the player is not listed.
static const auto* FindPlayer(const Meta::InfoMeta& info, const char* purpose) {
    const int64_t playerId = UserService::Instance().UserId();
    const auto& rows = info.participants();
    const auto row = std::find_if(rows.begin(), rows.end(), [&](const auto& r) { return r.userid() == playerId; });
    if (row == rows.end())
        Warn(Format("Tried to set {0} from backend but can not find current player in participants list.", purpose));
    return row == rows.end() ? nullptr : &*row;
}

void Meta::UpdateDataWithInfoMeta(int state, const InfoMeta* info) {
    // Set even if the reply has no data or doesn't list the player; stage and trophies then stay
    // as they were.
    State = state;
    if (!info) return Warn("Info meta is null!");
    GroupId = info->groupid();
    const auto* const player = FindPlayer(*info, "meta data");
    if (!player) return;
    Stage = player->stage();
    Progress = player->progress();
    // Set once, so later replies don't move the time of joining.
    if (JoinTime < 1) JoinTime = TimeService::Instance().CurrentTimeInSeconds();
}

void Meta::ForceUpdateProgressWithInfoMeta(const InfoMeta* info) {
    if (!info) return Warn("Info meta is null!");
    if (const auto* const player = FindPlayer(*info, "progress")) Progress = player->progress();
}

void Meta::RaiseProgressWithInfoMeta(const InfoMeta& info) {
    const auto* const player = FindPlayer(info, "progress");
    if (!player) return;
    // Rounds not yet sent must survive: 12 trophies here against 9 from the server stay 12, while
    // 15 from the server replace them.
    Stage = std::max(Stage, player->stage());
    Progress = std::max(Progress, player->progress());
}

ChampionsLeagueMetaDao::ChampionsLeagueMetaDao(DatabaseService& database)
    : DefaultCachedDao(database, "cl_meta",
                       "(id INTEGER NOT NULL PRIMARY KEY, group_id INTEGER NOT NULL,stage INTEGER NOT NULL,"
                       "progress INTEGER NOT NULL,win_streak INTEGER NOT NULL,state INTEGER NOT NULL,"
                       "join_time INTEGER NOT NULL DEFAULT 0,sync INTEGER NOT NULL);") {}

ChampionsLeagueMetaDao::Entity ChampionsLeagueMetaDao::GetLatestJoinedEntry() {
    // The highest id counts as the latest. Claimed records don't match, so an older league still
    // joined comes up next.
    return SelectFirst("WHERE state = ? ORDER BY id DESC LIMIT 1", {Meta::StateJoined});
}
