/*
 * Stores the two server lists for move segmentation. Each `ReplaceAll` drops and refills its table
 * within one transaction, so the old list survives if an insert fails. Rules are looked up in the
 * database, while level modifications are served from two maps that `ReadTable` fills at start and
 * after each replacement.
 */
#include "data/segmentation/LevelMoveSegmentationDaos.h"

LevelMoveSegmentationRuleDao::LevelMoveSegmentationRuleDao(DatabaseService& database)
    : DefaultDao(database, "level_move_segmentation_rule",
                 "(id INTEGER NOT NULL PRIMARY KEY,period INTEGER NOT NULL,try_threshold_low FLOAT NOT NULL,"
                 "try_threshold_high FLOAT NOT NULL,ego_threshold FLOAT NOT NULL)") {}

void LevelMoveSegmentationRuleDao::ReplaceAll(const std::vector<Entity>& rules) {
    // `Id` is the primary key, so two rules for one level would clash on insert. The map keeps the
    // later one.
    std::map<int, Entity> byLevel;
    for (const Entity& rule : rules) byLevel[rule->Id] = rule;
    DatabaseTransaction transaction(Database);
    DropAndCreateTable();
    for (const auto& [levelNo, rule] : byLevel) InsertEntity(rule);
    transaction.Commit();
}

using LevelModifyDao = LevelMoveSegmentationLevelModifyDao;

LevelModifyDao::LevelMoveSegmentationLevelModifyDao(DatabaseService& database)
    : AutoIncrementDao(database, "level_move_segmentation_level_modify",
                       "(id INTEGER NOT NULL PRIMARY KEY AUTOINCREMENT,level_no INTEGER NOT NULL,easy_offset INTEGER "
                       "NOT NULL,medium_offset INTEGER NOT NULL,hard_offset INTEGER NOT NULL,is_threshold INTEGER NOT "
                       "NULL)") {}

void LevelModifyDao::PrepareTable() {
    // The table must exist before it can be read into memory.
    AutoIncrementDao::PrepareTable();
    ReadTable();
}

void LevelModifyDao::ReadTable() {
    _levels.clear();
    _thresholds.clear();
    for (const Entity& entry : GetAllEntries()) (entry->IsThreshold ? _thresholds : _levels)[entry->LevelNo] = entry;
}

LevelModifyDao::Entity LevelModifyDao::FindFor(int levelNo, int moves) const {
    if (const auto own = _levels.find(levelNo); own != _levels.end()) return own->second;
    if (_thresholds.empty()) return nullptr;
    // Finds the first threshold strictly above `moves`. With thresholds 20 and 30, 19 moves use
    // 20, 20 moves use 30, and 35 moves find none and fall back to 20.
    const auto above = _thresholds.upper_bound(moves);
    return (above != _thresholds.end() ? above : _thresholds.begin())->second;
}

void LevelModifyDao::ReplaceAll(const std::vector<Entity>& entries) {
    DatabaseTransaction transaction(Database);
    DropAndCreateTable();
    for (const Entity& entry : entries) InsertEntity(entry);
    transaction.Commit();
    // Reads only after the commit, so a failed replacement leaves the maps as they were, matching
    // the old table.
    ReadTable();
}
