#pragma once

#include "data/database/DefaultCachedDao.h"
#include "events/EventStates.h"

namespace Tessar::Protobuf::Messages {
class ChampionsLeagueInfoMeta;
}

struct ChampionsLeagueMetaEntity final : EntityBase<int> {
    using InfoMeta = Tessar::Protobuf::Messages::ChampionsLeagueInfoMeta;
    static constexpr int StateOpen = 0, StateJoined = 1, StateClaimed = 2, StateNotFound = 3, StateThrottled = 4,
                         StateError = 5, StateAlreadyClaimed = 6;

    ChampionsLeagueMetaEntity() = default;
    ChampionsLeagueMetaEntity(int id, int64_t groupId, int stage, int state, int64_t joinTime, SyncState sync)
        : GroupId(groupId), Stage(stage), State(state), JoinTime(joinTime), Sync(sync) {
        Id = id;
    }
    ChampionsLeagueMetaEntity(int id, int state, const InfoMeta* info) {
        Id = id;
        UpdateDataWithInfoMeta(state, info);
    }

    /// These take the backend's values, but don't store the record. `info` is null if the reply has none.
    void UpdateDataWithInfoMeta(int state, const InfoMeta* info);
    void ForceUpdateProgressWithInfoMeta(const InfoMeta* info);
    /// Keeps rounds that the backend doesn't know yet.
    void RaiseProgressWithInfoMeta(const InfoMeta& info);

    int64_t GroupId = 0;  // the event's id in the low 22 bits, the segment in the next 10
    int Stage = 0;        // the one to play next, from 1
    int Progress = 0;
    int WinStreak = 0;  // 0 while a stage is played, so that only a win keeps the streak
    int State = StateOpen;
    int64_t JoinTime = 0;  // 0 until known
    SyncState Sync = SyncState::Synced;
    COLUMNS(GroupId, Stage, Progress, WinStreak, State, JoinTime, Sync);
};

/// The player's record in each champions league.
class ChampionsLeagueMetaDao final : public DefaultCachedDao<ChampionsLeagueMetaEntity>,
                                     public UserDatabaseAccess<ChampionsLeagueMetaDao> {
public:
    explicit ChampionsLeagueMetaDao(DatabaseService& database);

    /// Returns the newest league that is joined and not claimed, or null.
    Entity GetLatestJoinedEntry();
};
