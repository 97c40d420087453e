#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// Notifications of the device, and the token for those that the servers send.
class NotificationService final : public ApplicationScoped<NotificationService> {
public:
    void RequestRemoteNotificationToken(std::function<void(const std::string&)> onTokenReceived) {
        NOT_BUILT_YET("notifications");
    }
    /// After that level was won.
    bool ShouldShowPreNotificationDialog(int levelNo) const { return false; }
    bool IsAuthorized() const { return false; }
    void ClearDeliveredNotifications() {}
    /// Lives, days away, duck race, daily bonus.
    void ClearGenericNotifications() {}
    void SetGenericNotifications() {}
};
