#pragma once

#include "data/database/AutoIncrementDao.h"
#include "engine/util/DateTime.h"

class GeneralEntity final : public AutoIncrementEntity {
public:
    GeneralEntity() = default;
    GeneralEntity(std::string key, int value, std::string strValue)
        : Key(std::move(key)), Value(value), StrValue(std::move(strValue)) {}

    std::string Key;
    int Value = 0;         // 0 for keys that hold a string
    std::string StrValue;  // empty for keys that hold a number

    COLUMNS(Key, Value, StrValue);
    std::string ToString() const override { return JoinColumns(" - "); }
};

/// Small per-device values, shared by all players.
class GeneralDao final : public AutoIncrementDao<GeneralEntity>, public GeneralDatabaseAccess<GeneralDao> {
public:
    explicit GeneralDao(DatabaseService& database);
    void PrepareTable() override;

    /// Whose database is open; 0 before the first login and after a refused one.
    int CurrentUserId() { return GetValue("current_user", 0); }
    void SetCurrentUserId(int userId) { SetValue("current_user", userId); }
    /// False in a new database, until the first player's is opened.
    bool IsCurrentUserStored() { return First("current_user") != nullptr; }

    /// In UTC; a stored date never changes.
    DateTime InstallDate();
    void SetInstallDate(const DateTime& date);

    /// Bit 0 is the music, bit 1 the effects.
    int AudioState() { return GetValue("audio_state", 0); }
    void SetAudioState(int state) { SetValue("audio_state", state); }
    bool HapticFeedbackEnabled() { return GetValue("haptic_state", 1) == 1; }
    void SetHapticFeedbackEnabled(bool enabled) { SetValue("haptic_state", enabled); }
    bool NotificationsEnabled() { return GetValue("notification_state", 1) == 1; }
    void SetNotificationsEnabled(bool enabled) { SetValue("notification_state", enabled); }
    bool TeamChatEnabled() { return GetValue("team_chat_state", 1) == 1; }
    void SetTeamChatEnabled(bool enabled) { SetValue("team_chat_state", enabled); }
    /// Shows where planes will land. For testers.
    static bool PlaneTargetCrossShow() { return Instance().GetValue("plane_target_cross_show", 0) == 1; }
    static void SetPlaneTargetCrossShow(bool show) { Instance().SetValue("plane_target_cross_show", show); }

    /// How far the attribution events of returning players have come, 0 to 5.
    int Retention() { return GetValue("days_retention", 0); }
    void SetRetention(int step) { SetRow("days_retention", step, ""); }
    /// The oldest version that the server still serves: "1.2.3".
    std::string ForcedUpdateVersion();
    void SetForcedUpdateVersion(const std::string& version) { SetRow("forced_version", 0, version); }
    int AvailableMaxLevel() { return GetValue("available_max_level", 0); }
    void SetAvailableMaxLevel(int level) { SetRow("available_max_level", level, ""); }

    int LevelMoveSegmentationRulesVersion() { return GetValue("level_move_segmentation_rules_version", 0); }
    void SetLevelMoveSegmentationRulesVersion(int version) {
        SetValue("level_move_segmentation_rules_version", version);
    }
    int LevelMoveSegmentationLevelModifyVersion() {
        return GetValue("level_move_segmentation_level_modify_version", 0);
    }
    void SetLevelMoveSegmentationLevelModifyVersion(int version) {
        SetValue("level_move_segmentation_level_modify_version", version);
    }

    /// Seconds since 1970 when that reminder was scheduled last, or 0.
    int GetLastNotificationSetTime(const std::string& notificationIdentifier) {
        return GetValue("notification_" + notificationIdentifier, 0);
    }
    void SetLastNotificationSetTime(const std::string& notificationIdentifier, int time) {
        SetValue("notification_" + notificationIdentifier, time);
    }

protected:
    void CreateTable() override;

private:
    Entity First(const std::string& key);
    int GetValue(const std::string& key, int defaultValue);
    void SetValue(const std::string& key, int value);
    void SetRow(const std::string& key, int value, const std::string& strValue);

    std::optional<DateTime> _installDate;
};
