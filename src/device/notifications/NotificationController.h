#pragma once

#include "device/notifications/NotificationData.h"

/// Hands notifications to the platform and keeps them out of the quiet hours. Intervals are seconds from now.
class NotificationController {
public:
    /// Local time; the end is exclusive.
    static constexpr int RestrictedHoursStart = 0, RestrictedHoursEnd = 10;
    static constexpr int64_t Never = std::numeric_limits<int64_t>::max();

    virtual ~NotificationController() = default;

    /// Replaces a pending notification of the same template. Refuses one that would appear at `expiry` or later, when
    /// it is no longer true; the quiet hours may put it off until then. Both times are in seconds from now. A refusal
    /// is logged.
    void TrySetNotification(int64_t timeInterval, const NotificationData& data, int64_t expiry = Never);

    virtual void ClearDeliveredNotifications() = 0;
    virtual void ClearScheduledNotificationsByCategory(std::string_view category) = 0;
    virtual void ClearAllScheduledNotifications() = 0;

    static bool IsBetweenRestrictedHours(int64_t timeInterval);
    static bool IsValidTime(int64_t timeInterval) { return timeInterval > 0; }

protected:
    /// In milliseconds since 1970. It counts from the game's clock, as the intervals do: that clock rounds to seconds,
    /// and from the exact time, half of what begins at midnight would appear just before it, outside the quiet hours.
    static int64_t FireTime(int64_t timeInterval);
    virtual void SetNotification(int64_t timeInterval, const NotificationData& data) = 0;
};

/// Only writes the log lines. It serves where the platform has no scheduler.
class EditorNotificationController : public NotificationController {
public:
    void ClearDeliveredNotifications() override;
    void ClearScheduledNotificationsByCategory(std::string_view category) override;
    void ClearAllScheduledNotifications() override;

protected:
    void SetNotification(int64_t timeInterval, const NotificationData& data) override;
};
