/*
 * Reads and writes the table that ties a party kind's level indexes to level numbers.
 */
#include "parties/tables/PartyMappingDaos.h"

DefaultPartyMappingDao::DefaultPartyMappingDao(DatabaseService& database, const char* name)
    : AutoIncrementDao(database, name,
                       "(id INTEGER NOT NULL PRIMARY KEY AUTOINCREMENT, level_index INTEGER NOT NULL, level_no INTEGER "
                       "NOT NULL);") {}

int DefaultPartyMappingDao::GetPartyNoByLevelIndex(int levelIndex) {
    const Entity row = SelectFirst("WHERE level_index=?", {levelIndex});
    return row ? row->LevelNo : NoLevel;
}

// Being a set, the result holds a number once even if several indexes have it.
std::set<int> DefaultPartyMappingDao::GetAllLevelNumbers() {
    std::set<int> numbers;
    for (const Entity& row : GetAllEntries()) numbers.insert(row->LevelNo);
    return numbers;
}

// Adds a row without looking for an existing one with this index.
void DefaultPartyMappingDao::InsertMapping(int levelIndex, int levelNo) {
    const auto row = std::make_shared<DefaultPartyMappingEntity>();
    row->LevelIndex = levelIndex;
    row->LevelNo = levelNo;
    InsertEntity(row);
}
