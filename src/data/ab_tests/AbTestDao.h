#pragma once

#include "data/database/AutoIncrementDao.h"

/// The kinds of entered tests, as stored.
struct AbTestKey {
    static constexpr const char* Level = "ABTest_Level";
    static constexpr const char* LevelMoves = "ABTest_LevelMoves";
    static constexpr const char* ChampionsLeague = "ABTest_ChampionsLeague";
    static constexpr const char* Coin = "ABTest_Coin";
    static constexpr const char* CubeRatio = "ABTest_CubeRatio";
};

struct AbTestEntity final : AutoIncrementEntity {
    int AbId = 0;
    std::string AbKey, AbName;
    std::string AbHash;  // marks the test as entered
    std::optional<std::string> AbData;
    COLUMNS(AbId, AbKey, AbName, AbHash, AbData);
    std::string ToString() const override { return JoinColumns(" - "); }
};

/// The tests that the player has entered, with the data of their variants.
class AbTestDao final : public AutoIncrementDao<AbTestEntity>, public UserDatabaseAccess<AbTestDao> {
public:
    explicit AbTestDao(DatabaseService& database);

    /// Always adds a row.
    void InsertOrUpdateAbTestEntry(int abId, const std::string& key, const std::string& name, const std::string& hash,
                                   const std::string& data);
    /// Of several such tests, the one that was entered last counts. Returns an empty string if there is none.
    std::string GetAbTestDataByAbKey(const std::string& key);
    Entity GetAbTestEntityByAbId(int abId) { return SelectFirst("WHERE abId=?", {abId}); }
    bool DoesAbTestEntryExist(const std::string& hash) { return SelectFirst("WHERE abHash=?", {hash}) != nullptr; }
    bool DoesAbTestExist(const std::string& key) { return !GetAllAbTestEntitiesByKey(key).empty(); }
    std::vector<Entity> GetAllAbTestEntitiesByKey(const std::string& key) { return Select("WHERE abKey=?", {key}); }
};

struct SavedAbTestEntity final : AutoIncrementEntity {
    int AbId = 0;
    std::string AbName, SerializedData;
    COLUMNS(AbId, AbName, SerializedData);
    std::string ToString() const override { return Format("{0} | {1} - {2}", Id.value_or(0), AbId, AbName); }
};

/// The tests whose conditions the player may still meet.
class SavedAbTestDao final : public AutoIncrementDao<SavedAbTestEntity>, public UserDatabaseAccess<SavedAbTestDao> {
public:
    explicit SavedAbTestDao(DatabaseService& database);

    /// Always adds a row.
    void InsertOrUpdateAbTestEntry(int abId, const std::string& name, const std::string& serializedData);
    std::vector<std::string> GetAllSavedAbTestSerializedData();
    void ClearTable() { Database.ExecuteUpdate("DELETE FROM " + GetTableName()); }
};
