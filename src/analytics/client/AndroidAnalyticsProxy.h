#pragma once

#include "analytics/client/AnalyticsProxy.h"
#include "engine/platform/Bridge.h"

/// Forwards every call over the bridge. Failures on the other side reach the caller as exceptions.
class AndroidAnalyticsProxy final : public AnalyticsProxy {
public:
    static constexpr const char* FactoryClass = "net.velmarco.analytics.VelmarAnalyticsFactory";

    static void Describe(Description<AndroidAnalyticsProxy>& d) { d.Base<AnalyticsProxy>(); }

    /// Gets the client, and tells it which object receives its messages.
    void SetMaster(const SceneObject& master);

    void StartVelmarAPISession(const std::string& apiKey, VelmarAnalyticsMode mode) override;
    void StopSession() override { _client->Call("stop"); }
    void SendEvent(const AnalyticsEvent& event) override;
    void SendDeviceInfo(const std::string& data) override { _client->Call("sendDeviceInfo", {data}); }
    std::string GetAnalyticsUserId() override { return CallForText("getAnalyticsUserId"); }
    void SetApplicationUserId(int64_t userId) override { _client->Call("setUserId", {userId}); }
    void ResetApplicationUserId() override { _client->Call("resetUserId"); }
    void SetOnline() override { _client->Call("setOnline"); }
    void SetOffline() override { _client->Call("setOffline"); }
    void ClearData() override { _client->Call("clearData"); }
    void RequestAdvertisingId() override { _client->Call("getAdvertisingIdAsync", {MarketType}); }
    std::string GetDeviceId() override { return CallForText("getDeviceId"); }
    std::string GetSharedDeviceId() override { return ""; }
    void OnPause(bool paused) override { _client->Call(paused ? "onPause" : "onResume"); }

private:
    /// Returns an empty string for null.
    std::string CallForText(const std::string& method);

    std::shared_ptr<BridgeObject> _client;
};
