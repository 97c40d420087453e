/*
 * Keeps device-wide settings as key and value rows, with a number in one column and text in
 * another. Reads fall back to a default if the key has no row, and writes all go through `SetRow`.
 * Creating the table turns the sound on, and preparing it records the install date once.
 */
#include "data/stores/GeneralDao.h"

#include "app/time/TimeUtils.h"
#include "engine/util/Numbers.h"

GeneralDao::GeneralDao(DatabaseService& database)
    : AutoIncrementDao(
          database, "general",
          "(id INTEGER NOT NULL PRIMARY KEY AUTOINCREMENT, key TEXT NOT NULL, value INTEGER, strValue TEXT);") {}

void GeneralDao::CreateTable() {
    AutoIncrementDao::CreateTable();
    // 3 sets both bits, music and effects. It is written with the new table because `AudioState`
    // reads a missing row as 0, which is silence.
    SetAudioState(3);
}

void GeneralDao::PrepareTable() {
    AutoIncrementDao::PrepareTable();
    // Called at each preparation, but `SetInstallDate` ignores it once a date is stored.
    SetInstallDate(TimeUtils::FromUnixTimeInSeconds(TimeUtils::CurrentUnixTimeInSeconds()));
}

// Reads the row once and then answers from `_installDate`. Without a row the result is the start
// of 1970.
DateTime GeneralDao::InstallDate() {
    if (!_installDate) {
        int64_t seconds = 0;
        if (const Entity row = First("install_date")) ParseNumber(row->StrValue, seconds);
        _installDate = TimeUtils::FromUnixTimeInSeconds(seconds);
    }
    return *_installDate;
}

void GeneralDao::SetInstallDate(const DateTime& date) {
    if (First("install_date")) return;
    // The seconds are stored as text, since `Value` is only an `int`.
    SetRow("install_date", 0, std::to_string(TimeUtils::ToUnixTimeInSeconds(date)));
    _installDate = date;
}

std::string GeneralDao::ForcedUpdateVersion() {
    const Entity row = First("forced_version");
    return row ? row->StrValue : "0.0.0";
}

GeneralDao::Entity GeneralDao::First(const std::string& key) { return SelectFirst("WHERE key=?", {key}); }

int GeneralDao::GetValue(const std::string& key, int defaultValue) {
    const Entity row = First(key);
    return row ? row->Value : defaultValue;
}

void GeneralDao::SetValue(const std::string& key, int value) { SetRow(key, value, ""); }

void GeneralDao::SetRow(const std::string& key, int value, const std::string& strValue) {
    const auto row = std::make_shared<GeneralEntity>(key, value, strValue);
    // The `key` column isn't unique, so the old row's `Id` is taken over to update that row
    // instead of adding a second one. Both value columns are overwritten.
    if (const Entity old = First(key)) row->Id = old->Id;
    InsertOrUpdateEntity(row);
}
