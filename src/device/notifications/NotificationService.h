#pragma once

#include "device/native/NativeCallService.h"
#include "device/notifications/NotificationController.h"

/// Decides which local notifications are pending, and holds the player's switch for them. A template is pending at most
/// once, so of several upcoming events of one kind only the last one gets its notification.
class NotificationService : public ApplicationScoped<NotificationService> {
public:
    /// The user property that ends the game's own permission prompt for good.
    static constexpr const char* AllowedFromPopupKey = "notifications_allowed_from_popup";

    /// On first use, creates the service of this platform.
    static NotificationService& Instance();
    explicit NotificationService(std::unique_ptr<NotificationController> controller);

    /// Whether the system allows them.
    bool IsAuthorized() const;
    virtual void RequestAuthorization() = 0;
    virtual void RequestRemoteNotificationToken(NativeCallService::TokenCallback onTokenReceived) = 0;

    /// The player's switch. Switching off cancels everything; switching on schedules nothing by itself.
    bool AreNotificationsAllowed() const { return _areNotificationsAllowed; }
    void AllowNotifications(bool state);

    /// `levelNo` is the level that was just won.
    virtual bool ShouldShowPreNotificationDialog(int levelNo) const;
    void ShowPreNotificationDialog();

    void ClearDeliveredNotifications() { _notificationController->ClearDeliveredNotifications(); }
    /// Takes one of the constants in `NotificationCategory`.
    void ClearScheduledNotificationsByCategory(std::string_view category);

    /// Lives, days away, duck race progress and daily bonus. They are pending only while the game is in the background.
    void SetGenericNotifications();
    void ClearGenericNotifications();

    void SetAskLifeAvailableNotification(int64_t remainingTime);

    // When its data changes, an event or a party clears its category and calls its operation here.
    void SetHardPuzzleNotifications();
    void SetCoinShowerNotifications();
    void SetLabyrinthPartyNotifications();
    void SetReflexPartyNotifications();
    void SetDirectorsFavorNotifications();
    void SetDuckRaceNotifications();
    void SetMarathonNotifications();
    void SetTrophyTournamentNotifications();
    void SetChampionsLeagueNotifications();
    void SetLightningDuelNotifications();
    void SetTeamQuestNotifications();

private:
    static constexpr int OneHourInSeconds = 3600, OneDayInSeconds = 86400;

    void SetLifeNotifications();
    void SetInboxLifeReminder();
    void SetDayNotifications();
    void SetDuckRaceProgressNotification();
    void SetDailyBonusNotification();

    /// Returns false, and logs that `what` is not set, if the player has finished all levels.
    static bool HasLevelsLeft(const char* what);
    void SetIn(int64_t seconds, const NotificationData& data);
    /// `time` is in seconds of the game's clock.
    void SetAt(int64_t time, const NotificationData& data);
    /// Schedules it `lead` seconds before an end, unless that moment has passed. Only news of the end itself, without a
    /// lead, may be put off until after it.
    void SetBeforeEnd(int64_t remainingTime, int64_t lead, const NotificationData& data);

    std::unique_ptr<NotificationController> _notificationController;
    bool _areNotificationsAllowed = true;
};
