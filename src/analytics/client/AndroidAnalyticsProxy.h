#pragma once

#include "analytics/client/AnalyticsProxy.h"
#include "engine/platform/Bridge.h"

/// Forwards every call over the bridge. Failures on the other side reach the caller as exceptions.
class AndroidAnalyticsProxy final : public AnalyticsProxy {
public:
    static constexpr const char* FactoryClass = "net.velmarco.analytics.VelmarAnalyticsFactory";

    static void Describe(Description<AndroidAnalyticsProxy>& d) { d.Base<AnalyticsProxy>(); }

    void StartVelmarAPISession(const std::string& apiKey, VelmarAnalyticsMode mode) override;
    void StopSession() override { CallIfConnected("stop"); }
    void SendEvent(const AnalyticsEvent& event) override;
    void SendDeviceInfo(const std::string& data) override { Client().Call("sendDeviceInfo", {data}); }
    std::string GetAnalyticsUserId() override { return CallForText("getAnalyticsUserId"); }
    void SetApplicationUserId(int64_t userId) override { Client().Call("setUserId", {userId}); }
    void ResetApplicationUserId() override { Client().Call("resetUserId"); }
    void SetOnline() override { Client().Call("setOnline"); }
    void SetOffline() override { Client().Call("setOffline"); }
    void ClearData() override { Client().Call("clearData"); }
    void RequestAdvertisingId() override { Client().Call("getAdvertisingIdAsync", {MarketType}); }
    std::string GetDeviceId() override { return CallForText("getDeviceId"); }
    std::string GetSharedDeviceId() override { return ""; }
    void OnPause(bool paused) override { CallIfConnected(paused ? "onPause" : "onResume"); }

private:
    /// Gets the client on first use, and tells it which object receives its messages. A later call tries again if that
    /// failed.
    BridgeObject& Client();
    void CallIfConnected(const std::string& method) {
        if (_client) _client->Call(method);
    }
    /// Returns an empty string for null.
    std::string CallForText(const std::string& method);

    std::shared_ptr<BridgeObject> _client;
};
