#include "device/notifications/AndroidNotificationController.h"

#include "app/log/Attempt.h"
#include "engine/platform/Bridge.h"
#include "engine/util/Json.h"

static constexpr int64_t DefaultImportance = 3;

/// Returns nullopt if the scheduler fails: nothing that changes a notification may end because of that.
static std::optional<BridgeValue> CallScheduler(const std::string& method, const BridgeArguments& arguments = {}) {
    std::optional<BridgeValue> result;
    Attempt(LogTag::Notification, "The scheduler's " + method,
            [&] { result = Bridge::CallStatic(AndroidNotificationController::SchedulerClass, method, arguments); });
    return result;
}

AndroidNotificationController::AndroidNotificationController() {
    CallScheduler("initialize");
    LoadChannels();
}

void AndroidNotificationController::SetNotification(int64_t timeInterval, const NotificationData& data) {
    if (!HasChannel(data.CategoryIdentifier)) CreateChannel(data.CategoryIdentifier);
    Json notification;
    notification.Set("title", data.Title);
    notification.Set("text", Format("{0}\n{1}", data.Body, data.Subtitle));
    notification.Set("smallIcon", "icon_small");
    notification.Set("largeIcon", "icon_large");
    notification.Set("fireTime", FireTime(timeInterval));
    notification.Set("number", 1);
    notification.Set("autoCancel", true);
    notification.Set("showTimestamp", true);
    notification.Set("intentData", data.Identifier);
    if (CallScheduler("send",
                      {int64_t(data.IdentifierInt()), std::string(data.CategoryIdentifier), notification.Dump()}))
        EditorNotificationController::SetNotification(timeInterval, data);
}

void AndroidNotificationController::ClearDeliveredNotifications() {
    if (CallScheduler("cancelAllDisplayed")) EditorNotificationController::ClearDeliveredNotifications();
}

void AndroidNotificationController::ClearScheduledNotificationsByCategory(std::string_view category) {
    if (!HasChannel(category)) return;
    for (const NotificationData& data : NotificationCategory::Get(category).NotificationDataArray) {
        const int64_t id = data.IdentifierInt();
        if (CallScheduler("isScheduled", {id}) != BridgeValue(false)) CallScheduler("cancel", {id});
    }
    EditorNotificationController::ClearScheduledNotificationsByCategory(category);
}

void AndroidNotificationController::ClearAllScheduledNotifications() {
    if (CallScheduler("cancelAllScheduled")) EditorNotificationController::ClearAllScheduledNotifications();
}

bool AndroidNotificationController::HasChannel(std::string_view identifier) const {
    return std::ranges::find(_currentChannels, identifier) != _currentChannels.end();
}

void AndroidNotificationController::CreateChannel(std::string_view identifier) {
    const NotificationCategory& category = NotificationCategory::Get(identifier);
    CallScheduler("registerChannel", {std::string(identifier), std::string(category.DisplayName),
                                      std::string(NotificationCategory::Description), DefaultImportance});
    LoadChannels();
}

void AndroidNotificationController::LoadChannels() {
    const std::optional<BridgeValue> channels = CallScheduler("getChannels");
    const auto* const ids = channels ? std::get_if<std::vector<std::string>>(&*channels) : nullptr;
    if (ids) _currentChannels = *ids;
}
