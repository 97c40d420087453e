#pragma once

#include <map>
#include <string>

struct BillingProduct;

/// Tells the attribution service what a player is worth: launches, retention, early levels and purchases. Most events
/// are sent once per device. A failure of the service is logged and never reaches the caller.
class AppsflyerHelper {
public:
    static void StartAppsFlyer();
    /// Empty before the start.
    static const std::string& AppsFlyerId();
    /// Call after every login, followed by `SendLogin`.
    static void UpdateAdditionalData();
    static void DisableThirdPartySharing();

    /// At most once per run.
    static void SendLogin();
    static void SendLevelEndEvent(int levelNo);
    static void SendD1Level25(bool levelWin);
    static void SendRetentionEvents();
    static void SendFirstPurchaseEvent();
    /// Call after `PurchaseHistoryService::Record`. The product may be null.
    static void SendPurchaseEvent(const BillingProduct* billingProduct);

private:
    struct SendOptions {
        bool unique;  // once per device
        bool log = true;
    };

    static void SendEvent(const std::string& eventName, SendOptions options,
                          std::map<std::string, std::string> parameters = {});
    static void SendLaunchEvents();
    static void SendTotalPurchaseEvents();
};
