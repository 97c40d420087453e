/*
 * Keeps, for each kind of party, which level number belongs to which level index, so that an index
 * can lead to the same level again. One class does all the work; the subclasses add only a table
 * name and their own access point, so the kinds don't share mappings. Look an index up with
 * `GetPartyNoByLevelIndex` first and call `InsertMapping` only when that returns `NoLevel`.
 */
#pragma once

#include <set>

#include "data/database/AutoIncrementDao.h"

struct DefaultPartyMappingEntity final : AutoIncrementEntity {
    int LevelIndex = 0, LevelNo = 0;
    COLUMNS(LevelIndex, LevelNo);
    std::string ToString() const override { return JoinColumns(" - "); }
};

/// Remembers which level file the player got for each level index of a party kind. Callers keep one row per index.
class DefaultPartyMappingDao : public AutoIncrementDao<DefaultPartyMappingEntity> {
public:
    static constexpr int NoLevel = -1;

    // `name` is the table's name; the columns are the same for each kind.
    DefaultPartyMappingDao(DatabaseService& database, const char* name);

    /// Returns `NoLevel` for an index without a row.
    int GetPartyNoByLevelIndex(int levelIndex);
    // Goes through the whole table and shows which levels have already been given out.
    std::set<int> GetAllLevelNumbers();
    bool HasAnyItem() { return SelectFirst("LIMIT 1") != nullptr; }
    void InsertMapping(int levelIndex, int levelNo);
};

class PuzzlePartyMappingDao final : public DefaultPartyMappingDao, public UserDatabaseAccess<PuzzlePartyMappingDao> {
public:
    explicit PuzzlePartyMappingDao(DatabaseService& database)
        : DefaultPartyMappingDao(database, "puzzle_party_mapping") {}
};

class CoinPartyMappingDao final : public DefaultPartyMappingDao, public UserDatabaseAccess<CoinPartyMappingDao> {
public:
    explicit CoinPartyMappingDao(DatabaseService& database) : DefaultPartyMappingDao(database, "coin_party_mapping") {}
};

class ReflexPartyMappingDao final : public DefaultPartyMappingDao, public UserDatabaseAccess<ReflexPartyMappingDao> {
public:
    explicit ReflexPartyMappingDao(DatabaseService& database)
        : DefaultPartyMappingDao(database, "reflex_party_mapping") {}
};

class LabyrinthPartyMappingDao final : public DefaultPartyMappingDao,
                                       public UserDatabaseAccess<LabyrinthPartyMappingDao> {
public:
    explicit LabyrinthPartyMappingDao(DatabaseService& database)
        : DefaultPartyMappingDao(database, "labyrinth_party_mapping") {}
};
