#include "analytics/hosted/FirebaseService.h"
#include "app/log/LogManager.h"
#include "app/platform/Constants.h"
#include "device/native/AndroidNativeCallService.h"
#include "device/notifications/AndroidNotificationController.h"
#include "device/notifications/LocalNotificationScheduler.h"
#include "device/notifications/NotificationService.h"
#include "device/support/SupportService.h"

namespace {

void Log(const std::string& line) { LogManager::LogInfo(LogTag::Notification, line); }

class AndroidNotificationService final : public NotificationService {
public:
    using NotificationService::NotificationService;

    void RequestAuthorization() override { NativeCallService::Instance().ShowNotificationAuthorizationRequest(); }
    void RequestRemoteNotificationToken(NativeCallService::TokenCallback onTokenReceived) override {
        NativeCallService::Instance().GetRemoteNotificationToken(std::move(onTokenReceived));
    }
    bool ShouldShowPreNotificationDialog(int levelNo) const override {
        return NotificationService::ShouldShowPreNotificationDialog(levelNo) && !IsAuthorized();
    }
};

/// Here, asking for the push token is what makes the system ask for the permission, and it asks only once.
class IOSNotificationService final : public NotificationService {
public:
    using NotificationService::NotificationService;

    void RequestAuthorization() override {
        NativeCallService::Instance().GetRemoteNotificationToken([](const std::string& token) {
            SupportService::Instance().RegisterPushTokenToHelpshift(token);
            FirebaseService::Instance().EnableTokenRegistrationOnInit();
        });
    }
    void RequestRemoteNotificationToken(NativeCallService::TokenCallback onTokenReceived) override {
        if (!IsAuthorized()) return Log("Notifications are not allowed, can not request device token.");
        NativeCallService::Instance().GetRemoteNotificationToken(std::move(onTokenReceived));
    }
    bool ShouldShowPreNotificationDialog(int levelNo) const override {
        return NotificationService::ShouldShowPreNotificationDialog(levelNo) &&
               NativeCallService::Instance().GetNotificationAuthorizationState() ==
                   NotificationAuthorization::NotDetermined;
    }
};

class EditorNotificationService final : public NotificationService {
public:
    using NotificationService::NotificationService;

    void RequestAuthorization() override { Log("Request authorization."); }
    void RequestRemoteNotificationToken(NativeCallService::TokenCallback onTokenReceived) override {
        Log("Request remote notification token.");
        NativeCallService::Instance().GetRemoteNotificationToken(std::move(onTokenReceived));
    }
};

std::shared_ptr<NotificationService> CreateService() {
    if (Constants::IsIOS)
        return std::make_shared<IOSNotificationService>(std::make_unique<EditorNotificationController>());
    if (!Bridge::IsInstalled(AndroidNotificationController::SchedulerClass))
        Bridge::Install(AndroidNotificationController::SchedulerClass, std::make_shared<LocalNotificationScheduler>());
    auto controller = std::make_unique<AndroidNotificationController>();
    if (AndroidNativeCallService::IsAvailable())
        return std::make_shared<AndroidNotificationService>(std::move(controller));
    return std::make_shared<EditorNotificationService>(std::move(controller));
}

}  // namespace

NotificationService& NotificationService::Instance() {
    return Find() || !Scope() ? Scoped::Instance() : *Scope()->RegisterService(CreateService());
}
