#pragma once

#include "app/scopes/ServiceScope.h"

/// The values are reported to analytics.
NAMED_ENUM(ATTAuthorizationStatus, NotDetermined = 0, Restricted = 1, Denied = 2, Authorized = 3);

/// The values are those of the phone's tools class.
enum class NotificationAuthorization { NotDetermined = 0, Denied = 1, Authorized = 2 };

/// Calls our own code on the phone: system dialogs, permissions, facts about the device, haptics.
class NativeCallService : public ApplicationScoped<NativeCallService> {
public:
    using TokenCallback = std::function<void(const std::string&)>;

    /// On first use, creates the Android service if the bridge has its tools class, and the desktop one otherwise.
    static NativeCallService& Instance();

    /// Acceptance is reported to `ConsentUtils`.
    virtual void ShowConsentPopup() = 0;
    /// The answer is reported to `ATTUtils`.
    virtual void ShowTrackingAuthorizationPopup() = 0;
    virtual ATTAuthorizationStatus GetTrackingAuthorizationStatus() = 0;
    /// Returns a name like "en-US", or an empty string for the invariant culture.
    virtual std::string GetCultureInfo() = 0;
    virtual NotificationAuthorization GetNotificationAuthorizationState() = 0;
    virtual void ShowNotificationAuthorizationRequest() = 0;
    virtual void GetRemoteNotificationToken(TokenCallback onTokenReceived) = 0;
    virtual void ShowNativeReviewPopup() = 0;

    virtual bool CheckHapticFeedbackSupport() { return false; }
    virtual bool PrepareHapticFeedbackGenerators() { return false; }
    virtual void ReleaseHapticFeedbackGenerators() {}
    virtual void PlayHapticFeedback(int type) {}
    virtual std::string GetAndroidSdkVersion() { return "0"; }
};
