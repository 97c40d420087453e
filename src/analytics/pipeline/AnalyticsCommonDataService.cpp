#include "analytics/pipeline/AnalyticsCommonDataService.h"

#include "analytics/payloads/JsonBuilding.h"
#include "analytics/pipeline/AnalyticsAPIService.h"
#include "app/log/Attempt.h"
#include "app/platform/Constants.h"
#include "app/scene/FocusService.h"
#include "data/user/UserService.h"
#include "engine/platform/Device.h"
#include "engine/util/Encoding.h"

// The game can't log in before it has the id.
static constexpr float DeviceIdRetrySeconds = 60;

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
    co_await Until([] { return ScopeManager::GeneralDataScope() && ScopeManager::UserDataScope(); });

    const int userId = UserService::Instance().UserId();
    if (userId < 1) {
        api.ResetApplicationUserId();
        LogInfo("User id reset");
    } else {
        api.SetApplicationUserId(userId);
        LogInfo(Format("User id is set to: {0}", userId));
    }
    while (!TryGetDeviceId()) {
        const double nextTry = Time::Game() + DeviceIdRetrySeconds;
        co_await Until([this, nextTry, resumes = _resumes] { return _resumes != resumes || Time::Game() >= nextTry; });
    }
    if (!api.Ready()) api.StartAnalytics();  // the client may have failed only once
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

bool AnalyticsCommonDataService::TryGetDeviceId() {
    Attempt(LogTag::Analytics, "Getting the device id",
            [this] { DeviceId = AnalyticsAPIService::Instance().GetDeviceId(); });
    return !DeviceId.empty();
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
    ++_resumes;
    LogInfo("Analytics resumed on focus in");
}
