#pragma once

#include "device/native/NativeCallService.h"

/// Serves runs on a computer: it shows nothing and grants everything at once.
class EditorNativeCallService : public NativeCallService {
public:
    void ShowConsentPopup() override;
    void ShowTrackingAuthorizationPopup() override;
    ATTAuthorizationStatus GetTrackingAuthorizationStatus() override { return ATTAuthorizationStatus::Authorized; }
    std::string GetCultureInfo() override { return ""; }
    NotificationAuthorization GetNotificationAuthorizationState() override {
        return NotificationAuthorization::Authorized;
    }
    void ShowNotificationAuthorizationRequest() override;
    void GetRemoteNotificationToken(TokenCallback onTokenReceived) override;
    void ShowNativeReviewPopup() override;
};
