#include "data/stores/GeneralDao.h"

#include "app/time/TimeUtils.h"
#include "engine/util/Numbers.h"

std::string GeneralEntity::ToString() const {
    return Format("{0} | {1} - {2} - {3}", DatabaseValue(Id).Text(), Key, Value, StrValue);
}

void GeneralEntity::SetDataFromRecord(const DataRecord& record) {
    Id = record.Integer(0);
    Key = record.Text(1);
    Value = record.Integer(2);
    StrValue = record.Text(3);
}

void GeneralDao::CreateTable() {
    Database.ExecuteUpdate(
        "CREATE TABLE " + GetTableName() +
        " (id INTEGER NOT NULL PRIMARY KEY AUTOINCREMENT, key TEXT NOT NULL, value INTEGER, strValue TEXT);");
    SetAudioState(3);
}

void GeneralDao::PrepareTable() {
    AutoIncrementDao::PrepareTable();
    SetInstallDate(TimeUtils::FromUnixTimeInSeconds(TimeUtils::CurrentUnixTimeInSeconds()));
}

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
    SetRow("install_date", 0, std::to_string(TimeUtils::ToUnixTimeInSeconds(date)));
    _installDate = date;
}

std::string GeneralDao::ForcedUpdateVersion() {
    const Entity row = First("forced_version");
    return row ? row->StrValue : "0.0.0";
}

GeneralDao::Entity GeneralDao::First(const std::string& key) {
    const auto rows =
        Database.ExecuteEntityQuery<GeneralEntity>("SELECT * FROM " + GetTableName() + " WHERE key=?", {key});
    return rows.empty() ? nullptr : rows.front();
}

int GeneralDao::GetValue(const std::string& key, int defaultValue) {
    const Entity row = First(key);
    return row ? row->Value : defaultValue;
}

void GeneralDao::SetValue(const std::string& key, int value) {
    const Entity row = First(key);
    if (!row) return InsertEntity(std::make_shared<GeneralEntity>(key, value, ""));
    row->Value = value;
    UpdateEntity(row);
}

void GeneralDao::SetRow(const std::string& key, int value, const std::string& strValue) {
    const auto row = std::make_shared<GeneralEntity>(key, value, strValue);
    if (const Entity old = First(key)) row->Id = old->Id;
    InsertOrUpdateEntity(row);
}
