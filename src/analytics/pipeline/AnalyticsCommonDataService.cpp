#include "analytics/pipeline/AnalyticsCommonDataService.h"

#include "analytics/payloads/JsonBuilding.h"
#include "analytics/pipeline/AnalyticsAPIService.h"
#include "app/log/LogManager.h"
#include "app/platform/Constants.h"
#include "app/scene/FocusService.h"
#include "data/user/UserService.h"
#include "engine/platform/Device.h"
#include "engine/util/Encoding.h"

static void LogInfo(const std::string& line) { LogManager::LogInfo(LogTag::Analytics, line); }

static const char* NetworkName() {
    switch (Device::Get().network) {
        case Reachability::Local: return "wifi";
        case Reachability::Carrier: return "mobile";
        default: return "offline";
    }
}

AnalyticsCommonDataService::AnalyticsCommonDataService()
    : AppVersion(std::to_string(Constants::CalculateBundleVersion(Constants::GameVersion().ToText()))) {}

void AnalyticsCommonDataService::Init(std::function<void()> onInitialized) {
    UpdateSessionId();
    Scope()->CreateTask(FetchInitialData(std::move(onInitialized)));
}

Routine AnalyticsCommonDataService::FetchInitialData(std::function<void()> onInitialized) {
    AnalyticsAPIService& api = AnalyticsAPIService::Instance();
    co_await Until([&api] { return api.Ready() && ScopeManager::GeneralDataScope() && ScopeManager::UserDataScope(); });

    const int userId = UserService::Instance().UserId();
    if (userId < 1) {
        api.ResetApplicationUserId();
        LogInfo("User id reset");
    } else {
        api.SetApplicationUserId(userId);
        LogInfo(Format("User id is set to: {0}", userId));
    }
    DeviceId = api.GetDeviceId();
    SharedDeviceId = api.GetSharedDeviceId();
    LogInfo("Shared device id is set to: " + *SharedDeviceId);
    api.SendDeviceInfo(
        JsonObject({{"user_id", std::to_string(userId)}, {"wifi", NetworkName()}, {"shared_id", *SharedDeviceId}})
            .Dump());
    api.RequestAdvertisingId([this](const std::string& id) {
        AdvertisingId = id;
        LogInfo("AdvertisingId is set to: " + id);
    });
    onInitialized();
}

void AnalyticsCommonDataService::UpdateSessionId() { SessionId = NewGuidText(); }

void AnalyticsCommonDataService::OnFocusOut() {
    AnalyticsAPIService::Instance().StopAnalytics();
    LogInfo("Analytics paused on focus out");
}

void AnalyticsCommonDataService::OnFocusIn() {
    // Neither clock is enough: one stands still while the device sleeps, and the player can set the other one back.
    const FocusService& focus = FocusService::Instance();
    const float secondsAwake = float(Time::Real()) - focus.LastFocusOutTime;
    const float secondsByUtc = float(Time::ReadUtc() - focus.LastFocusOutUtc) / 1000;
    if (std::max(secondsAwake, secondsByUtc) / 60 > SessionTimeoutMinutes) UpdateSessionId();
    AnalyticsAPIService::Instance().StartAnalytics();
    LogInfo("Analytics resumed on focus in");
}
