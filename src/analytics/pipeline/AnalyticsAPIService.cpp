#include "analytics/pipeline/AnalyticsAPIService.h"

#include "analytics/client/AnalyticsFacade.h"
#include "analytics/pipeline/AnalyticsCommonDataService.h"
#include "analytics/pipeline/AnalyticsEventSender.h"
#include "app/log/Attempt.h"
#include "app/log/LogManager.h"
#include "app/platform/Constants.h"
#include "app/platform/Settings.h"
#include "engine/util/Encoding.h"

/// Runs a call of the client. A phone's library may fail at any of them, and the game goes on without it.
template <class F> static bool Try(const char* what, F&& call) {
    return Attempt(LogTag::Analytics, std::string("The analytics client: ") + what, call);
}

static void LogInfo(const std::string& line) { LogManager::LogInfo(LogTag::Analytics, line); }
static void LogWarning(const std::string& line) { LogManager::LogWarning(LogTag::Analytics, line); }

void AnalyticsAPIService::Init() {
    LogInfo("Velmar Analytics Initialized");
    _facade = &AnalyticsFacade::Instance();
    _log = _facade->OnLog.Subscribe([](const std::string& message) { EngineLog::Info(message); });
    _advertisingId = _facade->OnAdvertisingIdReceived.Subscribe([this](const std::string& id) {
        for (const auto& waiting : std::exchange(_onAdvertisingIdReceivedAction, {})) waiting(id);
    });
    _proxyDestroyed = _facade->OnProxyDestroyed.Subscribe([this] { Destroy(); });
    StartAnalytics();
}

void AnalyticsAPIService::Destroy() {
    if (!_facade) return;
    StopAnalytics();
    AnalyticsEventSender::Dispose();
    _facade = nullptr;
}

AnalyticsFacade& AnalyticsAPIService::Facade() const {
    if (!_facade) throw std::logic_error("The analytics client is not initialized");
    return *_facade;
}

// ---- session ----

void AnalyticsAPIService::StartAnalytics() {
    if (!_facade) return;
    _isActive = Try("starting the session", [this] {
        _facade->Proxy().StartVelmarAPISession(Settings::Get("analytics_key"), VelmarAnalyticsMode::Production);
    });
    if (!_isActive) return;  // events wait until the session starts with the next resume
    LogInfo("Velmar Analytics Started.");
}

void AnalyticsAPIService::StopAnalytics() {
    if (!_facade) return LogWarning("Trying to stop but Facade is not ready!");
    AnalyticsEventSender::ConsumeEventsInstantly();
    _isActive = false;
    Try("stopping the session", [this] { _facade->Proxy().StopSession(); });
}

bool AnalyticsAPIService::SendEvent(const AnalyticsEvent& event) {
    if (!Ready()) {
        LogInfo("Evt send " + event.n + " requested but api is not ready");
        return false;
    }
    LogInfo("Evt send " + event.n);
    _facade->Proxy().SendEvent(event);
    return true;
}

void AnalyticsAPIService::SetOnlineStatus(bool online) {
    if (!_facade) return LogWarning(Format("Trying to online status {0} but Facade is not ready!", online));
    LogInfo(Format("Analytics online status is {0}", online));
    Try("setting the online status", [&] { online ? _facade->Proxy().SetOnline() : _facade->Proxy().SetOffline(); });
}

// ---- ids ----

void AnalyticsAPIService::SetApplicationUserId(int userId) {
    if (_facade) Try("setting the user id", [&] { _facade->Proxy().SetApplicationUserId(userId); });
}

void AnalyticsAPIService::ResetApplicationUserId() {
    Try("resetting the user id", [this] { Facade().Proxy().ResetApplicationUserId(); });
}

void AnalyticsAPIService::SendDeviceInfo(const std::string& data) {
    Try("sending the device info", [&] { Facade().Proxy().SendDeviceInfo(data); });
}

std::string AnalyticsAPIService::GetSharedDeviceId() { return Facade().Proxy().GetSharedDeviceId(); }

std::string AnalyticsAPIService::GetAnalyticsUserId() {
    std::string id;
    Try("getting its user id", [&] { id = Facade().Proxy().GetAnalyticsUserId(); });
    return id;
}

/// Some phones report the same id as thousands of others.
static bool IsPlaceholder(std::string_view deviceId) {
    constexpr std::string_view placeholders[] = {"", "0", "00", "00000000", "0000000000000000", "0000000000000202"};
    return std::ranges::count(placeholders, deviceId) > 0;
}

std::string AnalyticsAPIService::GetDeviceId() {
    const AnalyticsCommonDataService& common = AnalyticsCommonDataService::Instance();
    if (!common.DeviceId.empty()) return common.DeviceId;
    const std::string deviceId = Facade().Proxy().GetDeviceId();
    if (!IsPlaceholder(deviceId)) return deviceId;
    // On a desktop, empty means that the id's file can't be read. A substitute would log in as another player.
    if (deviceId.empty() && !Constants::IsAndroid) return deviceId;
    if (std::string id = common.AdvertisingId.value_or(""); !id.empty()) return id;
    if (std::string id = Facade().Proxy().GetAnalyticsUserId(); !id.empty()) return id;
    return NewGuidText();
}

void AnalyticsAPIService::RequestAdvertisingId(std::function<void(const std::string&)> onReceived) {
    _onAdvertisingIdReceivedAction.push_back(std::move(onReceived));
    Try("asking for the advertising id", [this] { Facade().Proxy().RequestAdvertisingId(); });
}
