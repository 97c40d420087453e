/*
 * Decides which player milestones are due and passes them to the attribution client. The events
 * meet in `SendEvent`, which merges the shared data of the run into the parameters and uses a
 * stored preference to hold back those already sent from this device. `StartAppsFlyer` has to run
 * first: it applies the sharing choice and the ids, starts the client, then sends the launch
 * events and, for a known player, the login. The level, retention and purchase methods work from
 * the days since the install, a stored step or the purchase total.
 */
#include "analytics/hosted/AppsflyerHelper.h"

#include "analytics/hosted/FirebaseService.h"
#include "analytics/hosted/PurchaseHistoryService.h"
#include "analytics/pipeline/AnalyticsAPIService.h"
#include "app/log/Attempt.h"
#include "app/platform/Settings.h"
#include "app/text/MD5Utils.h"
#include "data/stores/GeneralDao.h"
#include "data/user/UserService.h"
#include "device/BillingProduct.h"
#include "engine/core/World.h"
#include "engine/platform/Files.h"

namespace {

// Lasts for one run of the engine, unlike the preferences that mark events as sent on this device.
struct RunState {
    AttributionClient::Parameters additionalData;
    std::string appsFlyerId;
    bool loginEventSent = false;
} state;

// Without this, a second run in the same process would keep the old ids and skip its login event.
const EngineReset forgetRun([] { state = {}; });

/// 0 during the first 24 hours.
int64_t DaysSinceInstall() {
    constexpr int64_t DayInMilliseconds = 24 * 3600 * 1000;
    // The division drops the remainder: 47 hours after the install give 1, 48 hours give 2. A
    // clock set back by more than a day gives a negative number, so callers compare with ranges.
    return (Time::ReadUtc() - GeneralDao::Instance().InstallDate().ToMilliseconds()) / DayInMilliseconds;
}

void LogInfo(const std::string& line) { LogManager::LogInfo(LogTag::AppsFlyer, line); }

}  // namespace

void AppsflyerHelper::StartAppsFlyer() {
    // Has to precede `Start` and the launch events, so that the filter is in place before anything
    // is sent.
    if (!UserService::Instance().CanShareWithThirdParty()) DisableThirdPartySharing();
    LogManager::LogInfo(LogTag::Analytics, "AppsFlyer initializing with AnalyticsUserId: " +
                                               AnalyticsAPIService::Instance().GetAnalyticsUserId());
    UpdateAdditionalData();
    state.appsFlyerId = HostedClients::Attribution().Start(Settings::Get("attribution_key"));
    SendLaunchEvents();
    // With user id 0 nobody is logged in yet, and the event waits for the `SendLogin` call that
    // follows the login.
    if (UserService::Instance().UserId() != 0) SendLogin();
}

const std::string& AppsflyerHelper::AppsFlyerId() { return state.appsFlyerId; }
void AppsflyerHelper::DisableThirdPartySharing() { HostedClients::Attribution().SetSharingFilterForAllPartners(); }

void AppsflyerHelper::UpdateAdditionalData() {
    if (const int userId = UserService::Instance().UserId(); userId != 0) {
        LogInfo(Format("Setting customer user id: {0}", userId));
        HostedClients::Attribution().SetCustomerUserId(std::to_string(userId));
    }
    // Until the analytics client is ready both entries are left out. If the map is still empty
    // then, `SendEvent` calls this method again.
    if (AnalyticsAPIService& api = AnalyticsAPIService::Instance(); api.Ready()) {
        state.additionalData["s"] = api.GetAnalyticsUserId();
        // The plain device id is enough to log in as the player, so the service gets its MD5 sum
        // instead.
        Attempt(LogTag::AppsFlyer, "Reading the device id",
                [&] { state.additionalData["device_id"] = MD5Utils::Md5Sum(api.GetDeviceId()); });
    }
    HostedClients::Attribution().SetAdditionalData(state.additionalData);
}

void AppsflyerHelper::SendEvent(const std::string& eventName, SendOptions options,
                                std::map<std::string, std::string> parameters) {
    // The key is stored on the device, for example "af_first_launch". Changing the prefix or an
    // event name would make devices send that event again.
    const std::string sentKey = "af_" + eventName;
    if (options.unique && Preferences::Has(sentKey)) return;
    try {
        // Fills the data only while there is none. A later change, such as a login, needs its own
        // call of `UpdateAdditionalData`.
        if (state.additionalData.empty()) UpdateAdditionalData();
        if (options.log) LogInfo("Sending Event: " + eventName);
        // The shared data wins over a parameter of the same name. `parameters` is a copy, so the
        // caller's map is untouched.
        for (const auto& [key, value] : state.additionalData) parameters[key] = value;
        // Read anew for each event rather than kept in the shared data, so a change of player
        // shows at once.
        if (const int userId = UserService::Instance().UserId(); userId != 0)
            parameters["user_id"] = std::to_string(userId);
        HostedClients::Attribution().SendEvent(eventName, parameters);
        // Marked after the send: if the client throws, the key stays unset and the next call tries
        // again.
        if (options.unique) {
            Preferences::SetInt(sentKey, 1);
            Preferences::Save();  // a crash before the next pause would send it again
        }
    } catch (const std::exception& e) {
        LogManager::LogError(LogTag::AppsFlyer, "Send " + eventName + " event Error:" + e.what());
        // `FirebaseService::LogEvent` catches the exceptions of its client, so a failing report
        // doesn't escape from this handler.
        FirebaseService::LogEvent(FirebaseEventNames::AppsflyerSendEventException);
    }
}

// ---- launches and levels ----

void AppsflyerHelper::SendLaunchEvents() {
    SendEvent("first_launch", {.unique = true});
    SendEvent("launch", {.unique = false});
    // A launch 50 hours after the install sends "launch_day_2", and further launches that day add
    // nothing. A day without a launch isn't made up for later.
    if (const int64_t day = DaysSinceInstall(); day >= 1 && day <= 3)
        SendEvent(Format("launch_day_{0}", day), {.unique = true});
}

void AppsflyerHelper::SendLogin() {
    // The exchange sets the flag and returns its old value, so the start and a later login can
    // both call this and one event results.
    if (!std::exchange(state.loginEventSent, true)) SendEvent("login", {.unique = false});
}

void AppsflyerHelper::SendLevelEndEvent(int levelNo) {
    // Levels 1 and 5, then every third level from 6 to 30, then every fifth up to 45. Level 9
    // sends "level_9_completed", level 10 sends nothing.
    constexpr int eventLevels[] = {1, 5, 6, 9, 12, 15, 18, 21, 24, 27, 30, 35, 40, 45};
    if (std::ranges::count(eventLevels, levelNo)) SendEvent(Format("level_{0}_completed", levelNo), {.unique = true});
}

void AppsflyerHelper::SendD1Level25(bool levelWin) {
    try {
        // Days 0 and 1 count, which is the first 48 hours. The level itself isn't checked here, so
        // the caller must call this for the right one.
        if (DaysSinceInstall() >= 2) return;
        SendEvent("d1_level25_end", {.unique = true});
        // Sent for a win only, and for each win within the time limit, while the attribution event
        // above goes out once whatever the result.
        if (levelWin) FirebaseService::LogEvent(FirebaseEventNames::D1Level25End);
    } catch (const std::exception& e) {
        LogManager::LogWarning(LogTag::Analytics, Format("Error Updating D1 Levels Error:{0}", e.what()));
    }
}

void AppsflyerHelper::SendRetentionEvents() {
    try {
        const int64_t day = DaysSinceInstall();
        if (day < 1 || day > 3) return;
        GeneralDao& general = GeneralDao::Instance();
        // Playing on days 1, 2 and 3 moves the step 0, 1, 2, 5 and sends all three events. Missing
        // day 2 gives 0, 1, 4 without "3day_retention". Coming back on day 3 alone gives 0, 3.
        const int step = general.Retention();  // the days played in a row, plus 3 once day three is reported
        if (day == 1 && step == 0) {
            SendEvent("d1_retention", {.unique = true});
            general.SetRetention(1);
        } else if (day == 2 && step == 1) {
            // Day two has no event; the step just records that the row isn't broken. If day one
            // was missed, the step stays 0.
            general.SetRetention(2);
        } else if (day == 3 && step <= 2) {
            SendEvent("d3_retention", {.unique = true});
            if (step == 2) SendEvent("3day_retention", {.unique = true});
            // The result is 3, 4 or 5, which fails the `step <= 2` test, so day three is handled
            // once.
            general.SetRetention(step + 3);
        }
    } catch (const std::exception& e) {
        LogManager::LogWarning(LogTag::Analytics, Format("Error sending retention to Appsflyer Error:{0}", e.what()));
    }
}

// ---- purchases ----

void AppsflyerHelper::SendFirstPurchaseEvent() { SendEvent("first_purchase", {.unique = true}); }

void AppsflyerHelper::SendPurchaseEvent(const BillingProduct* billingProduct) {
    if (billingProduct) {
        LogInfo(Format("Sending Event: Purchase. Revenue:{0} Currency:{1}", billingProduct->PriceAsFloat(),
                       billingProduct->Currency));
        // Logging is off because the line above has already logged the purchase with its price.
        // The revenue is sent as the product's own price text; the float serves the log.
        SendEvent("purchase", {.unique = false, .log = false},
                  {{"af_currency", billingProduct->Currency}, {"af_revenue", billingProduct->Price}});
    } else {
        FirebaseService::LogEvent(FirebaseEventNames::AppsflyerBillingProductNull);
        // The purchase still counts without a product, but carries no currency or revenue.
        SendEvent("purchase", {.unique = false});
    }
    SendTotalPurchaseEvents();
}

void AppsflyerHelper::SendTotalPurchaseEvents() {
    const int total = PurchaseHistoryService::Instance().GetTotalBundleValue();
    // The tests are independent, so a first purchase worth 20 sends all three events. The last
    // limit is strict: a total of 10 sends two events, 11 sends the third.
    if (total >= 2) SendEvent("purchase_1", {.unique = true});
    if (total >= 3) SendEvent("purchase_2", {.unique = true});
    if (total > 10) SendEvent("purchase_3", {.unique = true});
}
