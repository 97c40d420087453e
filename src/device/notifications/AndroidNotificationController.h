#pragma once

#include "device/notifications/NotificationController.h"

/// Schedules through the bridge, and logs as its base does. `LocalNotificationScheduler` shows what the other side must
/// do.
class AndroidNotificationController final : public EditorNotificationController {
public:
    static constexpr const char* SchedulerClass = "net.velmarco.mirethorn.androidtools.NotificationScheduler";

    AndroidNotificationController();

    void ClearDeliveredNotifications() override;
    void ClearScheduledNotificationsByCategory(std::string_view category) override;
    void ClearAllScheduledNotifications() override;

private:
    void SetNotification(int64_t timeInterval, const NotificationData& data) override;
    bool HasChannel(std::string_view identifier) const;
    void CreateChannel(std::string_view identifier);
    void LoadChannels();

    std::vector<std::string> _currentChannels;
};
