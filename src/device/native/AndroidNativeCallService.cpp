#include "device/native/AndroidNativeCallService.h"

#include "app/log/Attempt.h"
#include "app/platform/Constants.h"
#include "device/native/ATTUtils.h"
#include "device/native/ConsentUtils.h"
#include "engine/core/Application.h"
#include "engine/platform/Bridge.h"

REGISTER_COMPONENT(AndroidNativeCallbacks);

namespace {

constexpr float ConsentRetrySeconds = 3;
constexpr const char* NoTracking = "ATT authorization is not available for Android.";

void Log(const std::string& line) { LogManager::LogInfo(LogTag::Native, line); }

BridgeValue CallTools(const std::string& method, const BridgeArguments& arguments = {}) {
    return Bridge::CallStatic(AndroidNativeCallService::ToolsClass, method, arguments);
}

/// Returns an empty string for null.
std::string TextOf(const BridgeValue& value) {
    return std::holds_alternative<std::monostate>(value) ? "" : std::get<std::string>(value);
}

/// Returns null and logs the failure if the tools class throws.
BridgeValue TryCallTools(const std::string& method, const BridgeArguments& arguments = {}) {
    BridgeValue result;
    Attempt(LogTag::Native, "The phone's " + method, [&] { result = CallTools(method, arguments); });
    return result;
}

/// A call of the tools class that the other side makes later, on a thread of its choice. A failure is reported to
/// `OnUiCallFailed`.
class DeferredCall final : public BridgeObject {
public:
    DeferredCall(std::string method, BridgeArguments arguments)
        : _method(std::move(method)), _arguments(std::move(arguments)) {}
    BridgeValue Call(const std::string&, const BridgeArguments&) override {
        Try([this] { CallTools(_method, _arguments); });
        return {};
    }
    template <class F> void Try(F&& step) const {
        if (!Attempt(LogTag::Native, "The phone's " + _method, step))
            PostMessage(AndroidNativeCallService::ProxyName, "OnUiCallFailed", _method);
    }

private:
    const std::string _method;
    const BridgeArguments _arguments;
};

void CallToolsOnUiThread(std::string method, BridgeArguments arguments = {}) {
    const auto call = std::make_shared<DeferredCall>(std::move(method), std::move(arguments));
    call->Try([&] { Bridge::CallStatic(AndroidNativeCallService::ActivityClass, "runOnUiThread", {call}); });
}

constexpr const char* ConsentPopup = "showConsentPopup";

void ShowConsentAlertPopup() {
    using Data = ConsentPopupData;
    CallToolsOnUiThread(ConsentPopup, {Data::Title, Data::Content(Constants::RegionName()), Data::Accept, Data::Terms,
                                       Data::Privacy, Data::PrivacyUrl(), Data::TermsUrl()});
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
    METHOD(OnUiCallFailed);
}

void AndroidNativeCallbacks::ListenConsentPopup(std::function<void()> onFocusOut, std::function<void()> onFocusIn) {
    _onFocusOut = std::move(onFocusOut);
    _onFocusIn = std::move(onFocusIn);
    _listenForConsentPopup = true;
}

void AndroidNativeCallbacks::OnPause(bool paused) {
    _consentRetry.Kill();  // the resume asks again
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

void AndroidNativeCallbacks::OnUiCallFailed(const std::string& method) {
    if (method != ConsentPopup) return;
    _consentRetry = StartRoutine([this]() -> Routine {  // the game can't start without it
        co_await Seconds(ConsentRetrySeconds);
        if (_listenForConsentPopup) ShowConsentAlertPopup();
    });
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
    const BridgeValue state = TryCallTools("getNotificationPermissionStatus");
    const int64_t* const value = std::get_if<int64_t>(&state);
    return value ? NotificationAuthorization(*value) : NotificationAuthorization::NotDetermined;
}

void AndroidNativeCallService::ShowNotificationAuthorizationRequest() {
    TryCallTools("showNotificationPermissionRequest");
}

void AndroidNativeCallService::GetRemoteNotificationToken(TokenCallback onTokenReceived) {
    _callbacks->SetOnTokenReceivedAction(std::move(onTokenReceived));
    TryCallTools("getCurrentToken");
}

void AndroidNativeCallService::ShowNativeReviewPopup() { Scope()->CreateTask(RunReviewFlow()); }

std::string AndroidNativeCallService::GetAndroidSdkVersion() { return TextOf(TryCallTools("getSdkVersion")); }
