#pragma once

#include <atomic>

#include "app/scopes/ServiceScope.h"

class AnalyticsFacade;
struct AnalyticsEvent;

/// Owns the session of the analytics client. `Ready` and `SendEvent` are safe from any thread. Failures of the client
/// are logged and end here, except in `SendEvent` and `GetDeviceId`.
class AnalyticsAPIService final : public ApplicationScoped<AnalyticsAPIService> {
public:
    void Init();
    void Destroy() override;

    // Before `Init` these do nothing.
    void StartAnalytics();
    /// Sends the queued events first.
    void StopAnalytics();
    bool Ready() const { return _isActive; }
    /// Returns false if the session is stopped.
    bool SendEvent(const AnalyticsEvent& event);

    void SetOnlineStatus(bool online);
    void SetApplicationUserId(int userId);

    // These need `Init`.
    void ResetApplicationUserId();
    void SendDeviceInfo(const std::string& data);
    std::string GetSharedDeviceId();
    /// Returns an empty string if the client fails.
    std::string GetAnalyticsUserId();
    /// Returns the client's id, or a substitute if the client only has a placeholder. Throws if the client fails: an
    /// id made up for this run would log in as a new player.
    std::string GetDeviceId();
    void RequestAdvertisingId(std::function<void(const std::string&)> onReceived);

private:
    AnalyticsFacade& Facade() const;

    AnalyticsFacade* _facade = nullptr;
    std::atomic<bool> _isActive = false;
    std::vector<std::function<void(const std::string&)>> _onAdvertisingIdReceivedAction;
    Subscription _log, _advertisingId, _proxyDestroyed;
};
