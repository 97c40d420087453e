#pragma once

#include "analytics/client/AnalyticsProxy.h"

/// Imitates the client with log lines, where there is no bridge to a real one. The running game never creates it: on a
/// computer `AndroidAnalyticsProxy` calls the `LocalAnalyticsClient`.
class EditorAnalyticsProxy final : public AnalyticsProxy {
public:
    static void Describe(Description<EditorAnalyticsProxy>& d) { d.Base<AnalyticsProxy>(); }

    void StartVelmarAPISession(const std::string&, VelmarAnalyticsMode) override {
        NativeCallLog("VelmarAPI Session Started.");
    }
    void StopSession() override { NativeCallLog("Session Stopped."); }
    void SendEvent(const AnalyticsEvent& event) override;
    void SendDeviceInfo(const std::string& data) override { NativeCallLog("DeviceInfo Sent for " + data); }
    std::string GetAnalyticsUserId() override;
    void SetApplicationUserId(int64_t userId) override {
        NativeCallLog("Application user id is set to " + std::to_string(userId));
    }
    void ResetApplicationUserId() override { NativeCallLog("Application user id is reset."); }
    void SetOnline() override { NativeCallLog("SDK is online."); }
    void SetOffline() override { NativeCallLog("SDK is offline."); }
    void ClearData() override { NativeCallLog("ClearData is called."); }
    void RequestAdvertisingId() override;
    std::string GetDeviceId() override;
    std::string GetSharedDeviceId() override;

    void OnCreate() override { _objectName = Object()->Name(); }

private:
    Routine AnswerAdvertisingId();

    std::string _objectName;  // the sender thread must not touch the object
};
