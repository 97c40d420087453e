#include "device/notifications/AndroidNotificationController.h"

#include "engine/platform/Bridge.h"
#include "engine/util/Json.h"

static constexpr int64_t DefaultImportance = 3;

static BridgeValue CallScheduler(const std::string& method, const BridgeArguments& arguments = {}) {
    return Bridge::CallStatic(AndroidNotificationController::SchedulerClass, method, arguments);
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
    notification.Set("fireTime", Time::ReadUtc() + timeInterval * 1000);
    notification.Set("number", 1);
    notification.Set("autoCancel", true);
    notification.Set("showTimestamp", true);
    notification.Set("intentData", data.Identifier);
    CallScheduler("send", {int64_t(data.IdentifierInt()), std::string(data.CategoryIdentifier), notification.Dump()});
    EditorNotificationController::SetNotification(timeInterval, data);
}

void AndroidNotificationController::ClearDeliveredNotifications() {
    CallScheduler("cancelAllDisplayed");
    EditorNotificationController::ClearDeliveredNotifications();
}

void AndroidNotificationController::ClearScheduledNotificationsByCategory(std::string_view category) {
    if (!HasChannel(category)) return;
    for (const NotificationData& data : NotificationCategory::Get(category).NotificationDataArray) {
        const int64_t id = data.IdentifierInt();
        if (std::get<bool>(CallScheduler("isScheduled", {id}))) CallScheduler("cancel", {id});
    }
    EditorNotificationController::ClearScheduledNotificationsByCategory(category);
}

void AndroidNotificationController::ClearAllScheduledNotifications() {
    CallScheduler("cancelAllScheduled");
    EditorNotificationController::ClearAllScheduledNotifications();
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
    _currentChannels = std::get<std::vector<std::string>>(CallScheduler("getChannels"));
}
