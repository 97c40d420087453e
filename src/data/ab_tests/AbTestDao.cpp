#include "data/ab_tests/AbTestDao.h"

AbTestDao::AbTestDao(DatabaseService& database)
    : AutoIncrementDao(database, "ab_test",
                       "(id INTEGER NOT NULL PRIMARY KEY AUTOINCREMENT, abId INTEGER NOT NULL, abKey TEXT NOT NULL, "
                       "abName TEXT NOT NULL, abHash TEXT NOT NULL, abData TEXT);") {}

void AbTestDao::InsertOrUpdateAbTestEntry(int abId, const std::string& key, const std::string& name,
                                          const std::string& hash, const std::string& data) {
    const auto test = std::make_shared<AbTestEntity>();
    test->AbId = abId;
    test->AbKey = key;
    test->AbName = name;
    test->AbHash = hash;
    test->AbData = data;
    InsertEntity(test);
}

std::string AbTestDao::GetAbTestDataByAbKey(const std::string& key) {
    const Entity test = SelectFirst("WHERE abKey=? ORDER BY id DESC", {key});
    return test ? test->AbData.value_or("") : "";
}

SavedAbTestDao::SavedAbTestDao(DatabaseService& database)
    : AutoIncrementDao(database, "saved_ab_test",
                       "(id INTEGER NOT NULL PRIMARY KEY AUTOINCREMENT, abId INTEGER NOT NULL, abName TEXT NOT NULL, "
                       "serializedData TEXT NOT NULL);") {}

void SavedAbTestDao::InsertOrUpdateAbTestEntry(int abId, const std::string& name, const std::string& serializedData) {
    const auto test = std::make_shared<SavedAbTestEntity>();
    test->AbId = abId;
    test->AbName = name;
    test->SerializedData = serializedData;
    InsertEntity(test);
}

std::vector<std::string> SavedAbTestDao::GetAllSavedAbTestSerializedData() {
    std::vector<std::string> texts;
    for (const Entity& test : GetAllEntries()) texts.push_back(test->SerializedData);
    return texts;
}
