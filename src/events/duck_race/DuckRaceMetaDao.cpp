#include "events/duck_race/DuckRaceMetaDao.h"

#include "events/duck_race/DuckRaceEventService.h"

int DuckRaceMetaEntity::LaneLength() const { return MaxStep > 0 ? MaxStep : DuckRaceMetaDao::DefaultMaxStep; }

bool DuckRaceMetaEntity::TryIncreaseProgress() {
    if (Progress >= LaneLength()) return false;
    ++Progress;
    return true;
}

DuckRaceMetaDao::DuckRaceMetaDao(DatabaseService& database)
    : DefaultCachedDao(database, "episode_race_meta",
                       "(id INTEGER NOT NULL PRIMARY KEY, try_count INTEGER NOT NULL,try_start_time INTEGER NOT NULL,"
                       "try_end_time INTEGER NOT NULL,start_level INTEGER NOT NULL,state INTEGER NOT NULL,"
                       "sync INTEGER NOT NULL,difficulty INTEGER NOT NULL,max_step INTEGER NOT NULL,"
                       "start_main_level INTEGER NOT NULL,start_cl_level INTEGER NOT NULL,progress INTEGER NOT NULL,"
                       "reward_claimed INTEGER NOT NULL);") {}

int DuckRaceMetaDao::GetDefaultDifficulty() {
    LogManager::LogError(LogTag::DuckRace,
                         Format("User has null meta, returned default difficulty value as {0}", DefaultDifficulty));
    return DefaultDifficulty;
}

void DuckRaceMetaDao::MigrateTable() {
    LogManager::LogInfo(LogTag::Database, "Duck Race meta dao migration is in working progress");
    std::vector<std::pair<std::string, int>> missing = {
        {"difficulty", 2},       {"max_step", DuckRaceEventService::OldDuckRaceConstantTarget},
        {"start_main_level", 0}, {"start_cl_level", 0},
        {"progress", 0},         {"reward_claimed", 0}};
    const std::vector<std::string> present = GetColumnNames();
    std::erase_if(missing, [&](const auto& column) { return std::ranges::count(present, column.first) > 0; });
    if (missing.empty()) return LogManager::LogInfo(LogTag::Database, "Duck Race meta dao already migrated.");

    LogManager::LogWarning(LogTag::Database, "Duck race meta dao needs migration.");
    DatabaseTransaction transaction(Database);
    for (const auto& [name, value] : missing)
        Database.ExecuteUpdate(
            Format("ALTER TABLE {0} ADD COLUMN {1} INTEGER NOT NULL DEFAULT {2};", GetTableName(), name, value));
    UnpackLastEntry();
    transaction.Commit();
}

void DuckRaceMetaDao::UnpackLastEntry() {
    const Entity last = GetLastEntry();
    if (!last || last->StartMainLevel != 0 || TimeService::Instance().CurrentTimeInSeconds() < last->TryFinishTime)
        return;
    last->StartMainLevel = last->GetStartLevel();
    last->StartClLevel = last->GetStartStage();
    last->Progress = last->GetProgress();
    last->Sync = 1;
    UpdateEntity(last);
}
