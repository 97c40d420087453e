#include "events/duck_race/DuckRaceEventDao.h"

DuckRaceData::DuckRaceData(const Json& json) {
    for (const Json& target : json[TargetsKey].Items()) DifficultyTargets.push_back(int(target.Integer()));
}

DuckRaceEventDao::DuckRaceEventDao(DatabaseService& database)
    : ScheduleWithDataDao(database, "episode_race_event",
                          "(id INTEGER NOT NULL PRIMARY KEY, start_time INTEGER NOT NULL,end_time INTEGER NOT NULL,"
                          "seen_state INTEGER NOT NULL,data TEXT DEFAULT NULL);",
                          {.endColumn = "end_time"}) {}

void DuckRaceEventDao::MigrateTable() {
    LogManager::LogInfo(LogTag::Database, "Duck Race event dao migration is in working progress");
    if (std::ranges::count(GetColumnNames(), "data") > 0)
        return LogManager::LogInfo(LogTag::Database, "Duck Race event dao already migrated.");
    LogManager::LogWarning(LogTag::Database, "Duck race event dao needs migration.");
    Database.ExecuteUpdate("ALTER TABLE " + GetTableName() + " ADD COLUMN data TEXT DEFAULT NULL;");
}
