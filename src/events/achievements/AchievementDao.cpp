#include "events/achievements/AchievementDao.h"

#include "protocol/events/achievementMetaData.pb.h"

void AchievementEntity::UpdateUsingAchievementMetaData(const Tessar::Protobuf::Messages::AchievementMetaData& copy) {
    SyncId = copy.syncid();
    EarnTime = copy.earntime();
    UpdateTime = copy.updatetime();
    Count = copy.count();
    Percentage = std::isfinite(copy.percentage()) ? copy.percentage() : 0;  // the column takes no NaN
    Data = copy.data();
    Sync = SyncState::Synced;
    ++RuntimeVersion;
}

AchievementDao::AchievementDao(DatabaseService& database)
    : DefaultCachedDao(database, "achievement",
                       "(id INTEGER NOT NULL PRIMARY KEY,sync_id INTEGER NOT NULL, earn_time INTEGER NOT NULL,"
                       "update_time INTEGER NOT NULL,count INTEGER NOT NULL,percentage FLOAT NOT NULL,"
                       "data TEXT NOT NULL,sync INTEGER NOT NULL,should_claim INTEGER NOT NULL)") {}

AchievementDao::Entity AchievementDao::GetAchievement(AchievementType type) {
    if (const Entity found = FindByPrimaryKey(int(type))) return found;
    const auto created = std::make_shared<AchievementEntity>();
    created->Id = int(type);
    InsertEntity(created);
    return created;
}

std::vector<AchievementDao::Entity> AchievementDao::GetNotSyncedEntries() {
    std::vector<Entity> entries;
    for (const AchievementType type : AllAchievementTypes)
        if (const Entity entry = GetAchievement(type); entry->Sync == SyncState::NeedSync) entries.push_back(entry);
    return entries;
}
