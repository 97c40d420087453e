#pragma once

#include "data/database/DefaultCachedDao.h"
#include "events/EventStates.h"
#include "events/achievements/AchievementType.h"

namespace Tessar::Protobuf::Messages {
class AchievementMetaData;
}

struct AchievementEntity final : EntityBase<int> {
    AchievementType Type() const { return AchievementType(Id); }
    /// Takes the server's copy, but doesn't store the record. `ShouldClaim` stays as it is.
    void UpdateUsingAchievementMetaData(const Tessar::Protobuf::Messages::AchievementMetaData& copy);

    int SyncId = 0;                        // counts the local changes
    int64_t EarnTime = 0, UpdateTime = 0;  // the first and the last time it was earned; 0 for never
    int Count = 0;
    float Percentage = 0;  // of all players who have earned it, from the server
    std::string Data = "{}";
    SyncState Sync = SyncState::Synced;
    IndicatorState ShouldClaim = IndicatorState::Seen;
    COLUMNS(SyncId, EarnTime, UpdateTime, Count, Percentage, Data, Sync, ShouldClaim);

    /// Not stored. Grows whenever the server's copy replaces `Data`.
    int RuntimeVersion = 0;
};

/// One row for each kind of achievement.
class AchievementDao final : public DefaultCachedDao<AchievementEntity>, public UserDatabaseAccess<AchievementDao> {
public:
    explicit AchievementDao(DatabaseService& database);

    /// Creates the row on first use, so it never returns null.
    Entity GetAchievement(AchievementType type);
    std::vector<Entity> GetNotSyncedEntries();
};
