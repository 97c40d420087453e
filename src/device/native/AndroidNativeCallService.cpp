#include "device/native/AndroidNativeCallService.h"

#include "app/log/LogManager.h"
#include "app/platform/Constants.h"
#include "device/native/ATTUtils.h"
#include "device/native/ConsentUtils.h"
#include "engine/platform/Bridge.h"

REGISTER_COMPONENT(AndroidNativeCallbacks);

namespace {

constexpr const char* NoTracking = "ATT authorization is not available for Android.";

void Log(const std::string& line) { LogManager::LogInfo(LogTag::Native, line); }

BridgeValue CallTools(const std::string& method, const BridgeArguments& arguments = {}) {
    return Bridge::CallStatic(AndroidNativeCallService::ToolsClass, method, arguments);
}

/// Returns an empty string for null.
std::string TextOf(const BridgeValue& value) {
    return std::holds_alternative<std::monostate>(value) ? "" : std::get<std::string>(value);
}

/// A call of the tools class that the other side makes later, on a thread of its choice.
class DeferredCall final : public BridgeObject {
public:
    DeferredCall(std::string method, BridgeArguments arguments)
        : _method(std::move(method)), _arguments(std::move(arguments)) {}
    BridgeValue Call(const std::string&, const BridgeArguments&) override { return CallTools(_method, _arguments); }

private:
    std::string _method;
    BridgeArguments _arguments;
};

void CallToolsOnUiThread(std::string method, BridgeArguments arguments = {}) {
    Bridge::CallStatic(AndroidNativeCallService::ActivityClass, "runOnUiThread",
                       {std::make_shared<DeferredCall>(std::move(method), std::move(arguments))});
}

void ShowConsentAlertPopup() {
    using Data = ConsentPopupData;
    CallToolsOnUiThread("showConsentPopup", {Data::Title, Data::Content(Constants::RegionName()), Data::Accept,
                                             Data::Terms, Data::Privacy, Data::PrivacyUrl(), Data::TermsUrl()});
}

void HideCurrentAlertPopup() { CallToolsOnUiThread("hideCurrentAlert"); }

/// One step of the store's review flow.
class ReviewOperation {
public:
    explicit ReviewOperation(const std::string& method, const BridgeArguments& arguments = {})
        : _operation(std::get<std::shared_ptr<BridgeObject>>(
              Bridge::CallStatic(AndroidNativeCallService::ReviewClass, method, arguments))) {}

    Wait Done() const {
        return Until([operation = _operation] { return std::get<bool>(operation->Call("isDone")); });
    }
    /// 0 is success.
    int64_t Error() const { return std::get<int64_t>(_operation->Call("getError")); }
    BridgeValue Result() const { return _operation->Call("getResult"); }

private:
    std::shared_ptr<BridgeObject> _operation;
};

Routine RunReviewFlow() {
    const ReviewOperation request("requestReviewFlow");
    co_await request.Done();
    if (request.Error()) {
        LogManager::LogError(
            LogTag::Native, Format("Error occured on Android native review flow request! Error: {0}", request.Error()));
        co_return;
    }
    const ReviewOperation launch("launchReviewFlow", {request.Result()});
    co_await launch.Done();
    if (launch.Error())
        LogManager::LogError(LogTag::Native,
                             Format("Error occured on Android native review flow launch! Error: {0}", launch.Error()));
    else
        Log("Android native review flow completed successfully.");
}

}  // namespace

// ---- messages from the phone ----

void AndroidNativeCallbacks::Describe(Description<AndroidNativeCallbacks>& d) {
    METHOD(OnAcceptConsentPopup);
    METHOD(OnTapConsentPopup);
    METHOD(OnTokenReceived);
}

void AndroidNativeCallbacks::ListenConsentPopup(std::function<void()> onFocusOut, std::function<void()> onFocusIn) {
    _onFocusOut = std::move(onFocusOut);
    _onFocusIn = std::move(onFocusIn);
    _listenForConsentPopup = true;
}

void AndroidNativeCallbacks::OnPause(bool paused) {
    if (_listenForConsentPopup) paused ? _onFocusOut() : _onFocusIn();
}

void AndroidNativeCallbacks::OnAcceptConsentPopup() {
    Log("Consent accepted.");
    _listenForConsentPopup = false;
    ConsentUtils::OnConsentAccepted();
}

void AndroidNativeCallbacks::OnTapConsentPopup(const std::string& url) {
    Log("Tap on consent url: " + url);
    ConsentUtils::OnLinkClicked(url);
}

void AndroidNativeCallbacks::OnTokenReceived(const std::string& token) {
    if (_onTokenReceived) _onTokenReceived(token);
}

// ---- calls to the phone ----

bool AndroidNativeCallService::IsAvailable() { return Bridge::IsInstalled(ToolsClass); }

AndroidNativeCallService::AndroidNativeCallService()
    : _callbacks(Scope()->CreateSceneObject(ProxyName)->AddComponent<AndroidNativeCallbacks>()) {}

void AndroidNativeCallService::ShowConsentPopup() {
    _callbacks->ListenConsentPopup(HideCurrentAlertPopup, ShowConsentAlertPopup);
    ShowConsentAlertPopup();
}

void AndroidNativeCallService::ShowTrackingAuthorizationPopup() {
    Log(NoTracking);
    ATTUtils::OnATTAuthorizationResponseReceived(ATTAuthorizationStatus::Authorized);
}

ATTAuthorizationStatus AndroidNativeCallService::GetTrackingAuthorizationStatus() {
    Log(NoTracking);
    return ATTAuthorizationStatus::Authorized;
}

std::string AndroidNativeCallService::GetCultureInfo() {
    try {
        return TextOf(CallTools("getCultureInfoString"));
    } catch (const std::exception& error) {
        LogManager::LogWarning(LogTag::Native,
                               Format("Error creating culture info from native Android! Error:{0}", error.what()));
        return "";
    }
}

NotificationAuthorization AndroidNativeCallService::GetNotificationAuthorizationState() {
    return NotificationAuthorization(std::get<int64_t>(CallTools("getNotificationPermissionStatus")));
}

void AndroidNativeCallService::ShowNotificationAuthorizationRequest() {
    CallTools("showNotificationPermissionRequest");
}

void AndroidNativeCallService::GetRemoteNotificationToken(TokenCallback onTokenReceived) {
    _callbacks->SetOnTokenReceivedAction(std::move(onTokenReceived));
    CallTools("getCurrentToken");
}

void AndroidNativeCallService::ShowNativeReviewPopup() { Scope()->CreateTask(RunReviewFlow()); }

std::string AndroidNativeCallService::GetAndroidSdkVersion() { return TextOf(CallTools("getSdkVersion")); }
