#pragma once

#include "device/native/NativeCallService.h"

/// Receives the messages of the phone's tools class, on the object "NativeSupportToolProxy".
class AndroidNativeCallbacks final : public Component {
public:
    static void Describe(Description<AndroidNativeCallbacks>& d);

    /// The two actions run on every pause and resume until the notice is accepted.
    void ListenConsentPopup(std::function<void()> onFocusOut, std::function<void()> onFocusIn);
    void SetOnTokenReceivedAction(NativeCallService::TokenCallback action) { _onTokenReceived = std::move(action); }

    void OnPause(bool paused) override;

private:
    void OnAcceptConsentPopup();
    void OnTapConsentPopup(const std::string& url);
    void OnTokenReceived(const std::string& token);
    void OnUiCallFailed(const std::string& method);

    std::function<void()> _onFocusOut, _onFocusIn;
    NativeCallService::TokenCallback _onTokenReceived;
    bool _listenForConsentPopup = false;
    RoutineHandle _consentRetry;
};

class AndroidNativeCallService final : public NativeCallService {
public:
    static constexpr const char* ProxyName = "NativeSupportToolProxy";
    static constexpr const char* ToolsClass = "net.velmarco.mirethorn.androidtools.MirethornTools";
    /// "runOnUiThread" takes an object and calls its "run" on the interface thread.
    static constexpr const char* ActivityClass = "net.velmarco.mirethorn.androidtools.CurrentActivity";
    /// "requestReviewFlow" and "launchReviewFlow" return an operation with "isDone", "getError" and "getResult".
    static constexpr const char* ReviewClass = "net.velmarco.mirethorn.androidtools.InAppReview";

    static bool IsAvailable();
    AndroidNativeCallService();

    void ShowConsentPopup() override;
    void ShowTrackingAuthorizationPopup() override;
    ATTAuthorizationStatus GetTrackingAuthorizationStatus() override;
    std::string GetCultureInfo() override;
    NotificationAuthorization GetNotificationAuthorizationState() override;
    void ShowNotificationAuthorizationRequest() override;
    void GetRemoteNotificationToken(TokenCallback onTokenReceived) override;
    void ShowNativeReviewPopup() override;
    std::string GetAndroidSdkVersion() override;

private:
    Ref<AndroidNativeCallbacks> _callbacks;
};
