#pragma once

#include <limits>

#include "data/database/AutoIncrementDao.h"

class UserPropertiesEntity final : public AutoIncrementEntity {
public:
    UserPropertiesEntity() = default;
    UserPropertiesEntity(std::string key, std::string value) : Key(std::move(key)), Value(std::move(value)) {}

    std::string Key;
    std::string Value;

    COLUMNS(Key, Value);
    std::string ToString() const override { return JoinColumns(" - "); }
};

/// Small per-player values that have no table of their own, stored as strings by key. A key is unset if it has no row
/// or holds "unset"; rows are never deleted. Note that `HasKey` is true for "0".
class UserPropertiesDao final : public AutoIncrementDao<UserPropertiesEntity>,
                                public UserDatabaseAccess<UserPropertiesDao> {
public:
    explicit UserPropertiesDao(DatabaseService& database);

    void SetKey(const std::string& key, const std::string& value) { SetValue(key, value); }
    bool HasKey(const std::string& key);
    void UnsetKey(const std::string& key);
    /// Also returns `unsetValue` if the stored string is not a 32-bit integer.
    int GetKey(const std::string& key, int unsetValue);
    void IncreaseKey(const std::string& key) { SetKey(key, std::to_string(GetKey(key, 0) + 1)); }
    /// Seconds since 1970; 0 when unset.
    int64_t GetFirstPartyBlockTime(const std::string& key);
    /// Returns the keys of all tutorials that were shown.
    std::vector<std::string> GetSetTutorialKeys();

    int16_t AvatarId() { return ReadNumber<int16_t>("avatar_id"); }  // 0 when none was chosen
    void SetAvatarId(int16_t avatarId) { SetKey("avatar_id", std::to_string(avatarId)); }
    int64_t TeamId() { return ReadNumber<int64_t>("team_id"); }  // 0 when in no team
    void SetTeamId(int64_t teamId) { SetKey("team_id", std::to_string(teamId)); }
    /// A secret, never to be logged or shown. Kept in the `SecretStore`, not in the table.
    std::string Token();
    void SetToken(const std::string& token);
    std::string Nickname() { return GetValue("user_nickname", ""); }
    void SetNickname(const std::string& nickname) { SetKey("user_nickname", nickname); }
    /// The server's counter of this player's changes.
    int SyncId() { return ReadNumber<int>("sync_id"); }
    void SetSyncId(int syncId) { SetKey("sync_id", std::to_string(syncId)); }
    /// Made on first use: 22 characters.
    std::string DeviceId();
    void SetDeviceId(const std::string& deviceId) { SetKey("device_id", deviceId); }
    int DirectorsFavorDialogShownCount() { return ReadNumber<int>("df_shown_count"); }
    void SetDirectorsFavorDialogShownCount(int count) { SetKey("df_shown_count", std::to_string(count)); }
    int MarathonDialogShownCount() { return ReadNumber<int>("mr_shown_count"); }
    void SetMarathonDialogShownCount(int count) { SetKey("mr_shown_count", std::to_string(count)); }
    std::string MarathonPendingRewards() { return GetValue("mr_pending_rewards", ""); }
    void SetMarathonPendingRewards(const std::string& steps) { SetKey("mr_pending_rewards", steps); }
    int64_t LastLevelWonTime() { return ReadNumber<int64_t>("last_level_won_time"); }  // seconds since 1970; 0 is never
    void SetLastLevelWonTime(int64_t seconds) { SetKey("last_level_won_time", std::to_string(seconds)); }
    std::string DailyBonusClaimTime() { return GetValue("daily_bonus_claim_time", ""); }  // the same as text
    void SetDailyBonusClaimTime(const std::string& seconds) { SetKey("daily_bonus_claim_time", seconds); }
    int LastPlayedExclusiveLevel() { return ReadNumber<int>("last_played_exclusive_level"); }
    void SetLastPlayedExclusiveLevel(int level) { SetKey("last_played_exclusive_level", std::to_string(level)); }
    int LastChampionsLeagueEnterLevel() { return ReadNumber<int>("last_cl_enter_level"); }
    void SetLastChampionsLeagueEnterLevel(int level) { SetKey("last_cl_enter_level", std::to_string(level)); }
    bool SocialInfoReceivedBefore() { return HasKey("social_info_received"); }
    void SetSocialInfoReceivedBefore(bool received);

    /// These are stored in the inventory.
    int StarAmount();
    void SetStarAmount(int amount);
    int CurrentEpisodeId();
    void SetCurrentEpisodeId(int episodeId);
    int64_t CurrentEpisodeActions();
    void SetCurrentEpisodeActions(int64_t actions);

private:
    static constexpr const char* UnsetValue = "unset";

    Entity First(const std::string& key);
    std::string GetValue(const std::string& key, const std::string& defaultValue);
    void SetValue(const std::string& key, const std::string& value);
    /// Returns 0 if the key is unset. So it does for anything else that is no such number, since a single bad value
    /// must not keep a scene or the backend shut.
    int64_t ReadNumber(const std::string& key, int64_t min, int64_t max);
    template <class T> T ReadNumber(const std::string& key) {
        return T(ReadNumber(key, std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
    }
    std::string TokenKey() const;
};
