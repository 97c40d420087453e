/*
 * Counts tries and purchases of extra moves per level in the player's database. Both increments
 * look the level's row up first, then either write the changed row back or insert a new one
 * through `InsertFirstTry`. That lookup is what keeps the table at one row per level, as the
 * schema itself doesn't demand it.
 */
#include "data/segmentation/LevelMoveSegmentDao.h"

LevelMoveSegmentDao::LevelMoveSegmentDao(DatabaseService& database)
    : AutoIncrementDao(database, "level_move_segment",
                       "(id INTEGER NOT NULL PRIMARY KEY AUTOINCREMENT, level_no INTEGER NOT NULL, try_count INTEGER "
                       "NOT NULL, ego_count INTEGER NOT NULL);") {}

void LevelMoveSegmentDao::CreateTable() {
    AutoIncrementDao::CreateTable();
    // Speeds up the lookups by level, which every method here starts with. The index is not
    // unique, so it doesn't prevent a second row for a level.
    Database.ExecuteUpdate("CREATE INDEX level_no_index ON " + GetTableName() + "(level_no);");
}

// Returns null if the level has no row. With several rows it logs a warning and goes on with the
// first.
LevelMoveSegmentDao::Entity LevelMoveSegmentDao::FindByLevelNo(int levelNo) {
    const std::vector<Entity> rows = Select("WHERE level_no = ?", {levelNo});
    if (rows.empty())
        LogManager::LogInfo(LogTag::Database,
                            Format("There is no entry with level_no {0} in {1} table.", levelNo, GetTableName()));
    if (rows.size() > 1)
        LogManager::LogWarning(LogTag::Database, Format("There are multiple entries with level_no {0} in {1} table.",
                                                        levelNo, GetTableName()));
    return rows.empty() ? nullptr : rows.front();
}

int LevelMoveSegmentDao::GetTryCount(int levelNo) {
    const Entity level = FindByLevelNo(levelNo);
    return level ? level->TryCount : 0;
}

void LevelMoveSegmentDao::IncrementTryCount(int levelNo) {
    const Entity level = FindByLevelNo(levelNo);
    // The new row already counts this try, so it must not be incremented as well.
    if (!level) return InsertFirstTry(levelNo, 0);
    ++level->TryCount;
    UpdateEntity(level);
}

void LevelMoveSegmentDao::IncrementEgoCount(int levelNo) {
    if (const Entity level = FindByLevelNo(levelNo)) {
        ++level->EgoCount;
        return UpdateEntity(level);
    }
    LogManager::LogWarning(LogTag::Database,
                           Format("There are no entries found with level_no {0} in {1} table while updating ego_count.",
                                  levelNo, GetTableName()));
    // Extra moves can only be bought during a try, so the missing row starts with one try and one
    // purchase.
    InsertFirstTry(levelNo, 1);
}

void LevelMoveSegmentDao::InsertFirstTry(int levelNo, int egoCount) {
    const auto level = std::make_shared<LevelMoveSegmentEntity>();
    level->LevelNo = levelNo;
    level->TryCount = 1;
    level->EgoCount = egoCount;
    InsertEntity(level);
}
