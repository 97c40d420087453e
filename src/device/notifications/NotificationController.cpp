#include "device/notifications/NotificationController.h"

#include "app/log/LogManager.h"
#include "app/platform/Constants.h"
#include "app/time/TimeService.h"
#include "device/notifications/NotificationService.h"
#include "engine/util/DateTime.h"

static void Log(const std::string& line) { LogManager::LogInfo(LogTag::Notification, line); }

void NotificationController::TrySetNotification(int64_t timeInterval, const NotificationData& data, int64_t expiry) {
    const auto refusal = [&](const char* reason) {
        return Format("Could not set notification: {0} because {1}", data.Identifier, reason);
    };
    const NotificationService& service = NotificationService::Instance();
    if (!service.IsAuthorized()) return Log(refusal("notifications are not authorized."));
    if (!service.AreNotificationsAllowed()) return Log(refusal("notifications are not allowed by user."));
    if (!IsValidTime(timeInterval))
        return LogManager::LogError(LogTag::Notification, refusal("notifications time is before now"));
    if (IsBetweenRestrictedHours(timeInterval) && !data.TimeShift) return Log(refusal("of restricted time."));

    while (IsBetweenRestrictedHours(timeInterval)) timeInterval += Constants::OneHourInSeconds;
    if (timeInterval >= expiry) return Log(refusal("it would come too late."));
    SetNotification(timeInterval, data);
}

int64_t NotificationController::FireTime(int64_t timeInterval) {
    return (TimeService::Instance().CurrentTimeInSeconds() + timeInterval) * 1000;
}

bool NotificationController::IsBetweenRestrictedHours(int64_t timeInterval) {
    const int hour = DateTime::FromMilliseconds(Time::ToLocal(FireTime(timeInterval))).hour;
    return hour >= RestrictedHoursStart && hour < RestrictedHoursEnd;
}

void EditorNotificationController::ClearDeliveredNotifications() { Log("Cleared delivered notifications."); }

void EditorNotificationController::ClearScheduledNotificationsByCategory(std::string_view category) {
    Log(Format("Cleared scheduled notifications with category: {0}.", category));
}

void EditorNotificationController::ClearAllScheduledNotifications() { Log("Cleared all scheduled notifications."); }

void EditorNotificationController::SetNotification(int64_t timeInterval, const NotificationData& data) {
    Log(Format("Notification set: {0} - Interval: {1}s", data.ToString(), timeInterval));
}
