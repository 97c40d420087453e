#pragma once

#include "data/database/DefaultCachedDao.h"

/// The player's latest try in one race. Times are Unix seconds.
struct DuckRaceMetaEntity final : EntityBase<int> {
    static constexpr int StateResultsSeen = 7;

    bool operator==(const DuckRaceMetaEntity& other) const { return ToString() == other.ToString(); }
    bool IsResultsSeen() const { return State == StateResultsSeen; }
    bool IsWaitingForJoin() const { return IsResultsSeen() || StartMainLevel == 0; }
    bool IsRewardClaimed() const { return RewardClaimed == 1; }
    /// Returns `MaxStep`, or the default while that is unknown.
    int LaneLength() const;
    /// Stops at the end of the lane, and returns whether the duck moved. Does not save the row.
    bool TryIncreaseProgress();

    // Old saves pack these three into `StartLevel`.
    int GetStartLevel() const { return StartLevel & 0x7FFF; }
    int GetStartStage() const { return (StartLevel >> 15) & 0x1FFF; }
    int GetProgress() const { return int(uint32_t(StartLevel) >> 28); }

    int TryCount = 0;
    int TryStartTime = 0;
    int TryFinishTime = 0;  // 0 until the race is decided
    int StartLevel = 0;
    int State = 0;  // the server's own number, or `StateResultsSeen`; not a `DuckRaceState`
    int Sync = 0;   // 1 until the server has confirmed the latest change
    int Difficulty = 1;
    int MaxStep = 0;
    int StartMainLevel = 0;
    int StartClLevel = 0;  // the champions league's stage, or 0
    int Progress = 0;
    int RewardClaimed = 0;
    COLUMNS(TryCount, TryStartTime, TryFinishTime, StartLevel, State, Sync, Difficulty, MaxStep, StartMainLevel,
            StartClLevel, Progress, RewardClaimed);
};

/// One row per race; a new try overwrites it.
class DuckRaceMetaDao final : public DefaultCachedDao<DuckRaceMetaEntity>, public UserDatabaseAccess<DuckRaceMetaDao> {
public:
    static constexpr int DefaultDifficulty = 1, DefaultMaxStep = 8;

    explicit DuckRaceMetaDao(DatabaseService& database);

    /// Returns the record of the newest race, or null.
    Entity GetLastEntry() { return SelectFirst("ORDER BY id DESC LIMIT 1"); }
    /// For callers that expected a record and have none; logs an error.
    static int GetDefaultDifficulty();

private:
    void MigrateTable() override;
    void UnpackLastEntry();
};
