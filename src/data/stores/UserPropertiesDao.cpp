#include "data/stores/UserPropertiesDao.h"

#include "app/text/GuidUtil.h"
#include "data/inventory/InventoryService.h"
#include "engine/platform/Files.h"
#include "engine/util/Numbers.h"

UserPropertiesDao::UserPropertiesDao(DatabaseService& database)
    : AutoIncrementDao(database, "user_properties",
                       "(id INTEGER NOT NULL PRIMARY KEY AUTOINCREMENT, key TEXT NOT NULL, value TEXT NOT NULL);") {}

// ---- by key ----

UserPropertiesDao::Entity UserPropertiesDao::First(const std::string& key) { return SelectFirst("WHERE key=?", {key}); }

std::string UserPropertiesDao::GetValue(const std::string& key, const std::string& defaultValue) {
    const Entity row = First(key);
    return row ? row->Value : defaultValue;
}

void UserPropertiesDao::SetValue(const std::string& key, const std::string& value) {
    const Entity row = First(key);
    if (!row) return InsertEntity(std::make_shared<UserPropertiesEntity>(key, value));
    row->Value = value;
    UpdateEntity(row);
}

bool UserPropertiesDao::HasKey(const std::string& key) { return GetValue(key, UnsetValue) != UnsetValue; }
void UserPropertiesDao::UnsetKey(const std::string& key) { SetValue(key, UnsetValue); }

int UserPropertiesDao::GetKey(const std::string& key, int unsetValue) {
    ParseNumber(GetValue(key, UnsetValue), unsetValue);
    return unsetValue;
}

int64_t UserPropertiesDao::GetFirstPartyBlockTime(const std::string& key) {
    int64_t time = 0;
    ParseNumber(GetValue(key, UnsetValue), time);
    return time;
}

std::vector<std::string> UserPropertiesDao::GetSetTutorialKeys() {
    std::vector<std::string> keys;
    for (const Entity& row : Select("WHERE key LIKE 'tutorial%'"))
        if (row->Value != UnsetValue) keys.push_back(row->Key);
    return keys;
}

int64_t UserPropertiesDao::ReadNumber(const std::string& key, int64_t min, int64_t max) {
    const std::string value = GetValue(key, UnsetValue);
    int64_t number = 0;
    if (value == UnsetValue || (ParseNumber(value, number) && number >= min && number <= max)) return number;
    LogManager::LogError(LogTag::Database, "No usable number is stored under " + key + ", so it counts as unset.");
    return 0;
}

// ---- properties ----

std::string UserPropertiesDao::TokenKey() const { return "user_token_" + Database.Name; }

std::string UserPropertiesDao::Token() {
    const std::string token = SecretStore::Get(TokenKey());
    if (!token.empty() || !HasKey("user_token")) return token;
    SetToken(GetValue("user_token", ""));
    return SecretStore::Get(TokenKey());
}

void UserPropertiesDao::SetToken(const std::string& token) {
    SecretStore::Set(TokenKey(), token);
    if (HasKey("user_token")) UnsetKey("user_token");  // an older version of the game kept it there
}

std::string UserPropertiesDao::DeviceId() {
    if (const Entity row = First("device_id")) return row->Value;
    const std::string deviceId = GuidUtil::NewShortGuid();
    SetDeviceId(deviceId);
    return deviceId;
}

void UserPropertiesDao::SetSocialInfoReceivedBefore(bool received) {
    SetKey("social_info_received", received ? "set" : UnsetValue);
}

int UserPropertiesDao::StarAmount() { return InventoryService::Instance().TaskStarCount(); }
void UserPropertiesDao::SetStarAmount(int amount) { InventoryService::Instance().SetTaskStarCount(amount); }
int UserPropertiesDao::CurrentEpisodeId() { return InventoryService::Instance().CurrentEpisodeId(); }
void UserPropertiesDao::SetCurrentEpisodeId(int episodeId) {
    InventoryService::Instance().SetCurrentEpisodeId(episodeId);
}
int64_t UserPropertiesDao::CurrentEpisodeActions() { return InventoryService::Instance().CurrentEpisodeActions(); }
void UserPropertiesDao::SetCurrentEpisodeActions(int64_t actions) {
    InventoryService::Instance().SetCurrentEpisodeActions(actions);
}
