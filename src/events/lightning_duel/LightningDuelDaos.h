/*
 * Holds two tables: the announced events, and the player's duel record for each event. Both use
 * the event's id as primary key, so one id leads from a record to its event and back. A further
 * try in the same event therefore overwrites the row of the try before it instead of adding a
 * second one.
 */
#pragma once

#include "events/schedule/ScheduleDao.h"

struct LightningDuelEventEntity final : EntityBase<int> {
    LightningDuelEventEntity() = default;
    LightningDuelEventEntity(int id, int start, int finish) : StartTime(start), FinishTime(finish) { Id = id; }

    int StartTime = 0, FinishTime = 0;
    IndicatorState SeenState = IndicatorState::Indicate;
    COLUMNS(StartTime, FinishTime, SeenState);
};

/// The announced duel events.
class LightningDuelEventDao final : public ScheduleDao<LightningDuelEventEntity>,
                                    public UserDatabaseAccess<LightningDuelEventDao> {
public:
    explicit LightningDuelEventDao(DatabaseService& database)
        : ScheduleDao(database, "ld_event",
                      "(id INTEGER NOT NULL PRIMARY KEY, start_time INTEGER NOT NULL,finish_time INTEGER NOT NULL,"
                      "seen_state INTEGER NOT NULL);",
                      {.includesStart = true}) {}
};

struct LightningDuelMetaEntity final : EntityBase<int> {
    // The values rise with the course of a duel. The merge with the server's answer takes the
    // larger of two states, so a new value must keep this order.
    static constexpr int StateIdle = 0, StatePlaying = 1, StateClaimed = 2;

    /// Leaves out the opponent, whose text is long.
    std::string ToString() const override {
        return Format("{0} | {1} | {2} | {3} | {4} | {5}", Id, TryCount, StartTime, Progress, State, int(Sync));
    }

    std::string OpponentData;  // a `LightningDuelOpponentMeta` in Base64; empty before joining
    int TryCount = 0;
    int StartTime = 0, FinishTime = 0;  // of the current duel
    int Progress = 0;
    int State = StateIdle;
    int StartLevel = 0, StartRound = 0;
    int LastSeenPlayerProgress = 0, LastSeenOpponentProgress = 0;
    // `NeedSync` marks a score or claim that the server has not confirmed yet. It is stored with
    // the row, so it outlives a restart.
    SyncState Sync = SyncState::Synced;
    // Same order as the columns in the table's SQL below, after the id.
    COLUMNS(OpponentData, TryCount, StartTime, FinishTime, Progress, State, StartLevel, StartRound,
            LastSeenPlayerProgress, LastSeenOpponentProgress, Sync);
};

/// The player's latest duel in each duel event.
class LightningDuelMetaDao final : public DefaultCachedDao<LightningDuelMetaEntity>,
                                   public UserDatabaseAccess<LightningDuelMetaDao> {
public:
    explicit LightningDuelMetaDao(DatabaseService& database)
        : DefaultCachedDao(database, "ld_meta",
                           "(id INTEGER NOT NULL PRIMARY KEY, opponent_data  TEXT NOT NULL,try_count INTEGER NOT NULL,"
                           "start_time INTEGER NOT NULL,finish_time INTEGER NOT NULL,progress INTEGER NOT NULL,"
                           "state INTEGER NOT NULL,start_level INTEGER NOT NULL,start_round INTEGER NOT NULL,"
                           "last_seen_player INTEGER NOT NULL,last_seen_opponent INTEGER NOT NULL,"
                           "sync INTEGER NOT NULL);") {}

    /// Returns the newest duel that is joined and not claimed, or null.
    Entity GetLatestJoinedEntry() {
        // With open duels in events 7 and 9, this returns the one of event 9; event 7 has its turn
        // once 9 is claimed.
        return SelectFirst("WHERE state = ? ORDER BY id DESC LIMIT 1", {LightningDuelMetaEntity::StatePlaying});
    }
};
