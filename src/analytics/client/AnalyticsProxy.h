#pragma once

#include "analytics/pipeline/AnalyticsEvent.h"
#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"

enum class VelmarAnalyticsMode { Production, Test };

/// The game's side of the platform's analytics client, which answers by messages to this component's object.
/// `SendEvent` is called from the sender thread, everything else from the main thread.
class AnalyticsProxy : public Component {
public:
    static void Describe(Description<AnalyticsProxy>& d) {
        METHOD(NativeCallAdvertisingIdReceived);
        METHOD(NativeCallLog);
    }

    virtual void StartVelmarAPISession(const std::string& apiKey, VelmarAnalyticsMode mode) = 0;
    virtual void StopSession() = 0;
    virtual void SendEvent(const AnalyticsEvent& event) = 0;
    virtual void SendDeviceInfo(const std::string& data) = 0;
    virtual std::string GetAnalyticsUserId() = 0;
    virtual void SetApplicationUserId(int64_t userId) = 0;
    virtual void ResetApplicationUserId() = 0;
    virtual void SetOnline() = 0;
    virtual void SetOffline() = 0;
    virtual void ClearData() = 0;
    /// The id arrives later, through `OnAdvertisingIdReceived`.
    virtual void RequestAdvertisingId() = 0;
    virtual std::string GetDeviceId() = 0;
    virtual std::string GetSharedDeviceId() = 0;

    void NativeCallAdvertisingIdReceived(const std::string& adId) { OnAdvertisingIdReceived.Raise(adId); }
    void NativeCallLog(const std::string& message) { OnLog.Raise(message); }

    void OnQuit() override { StopSession(); }
    void OnDestroy() override { OnDestroyed.Raise(); }

    std::string MarketType = "1";  // the store that the game was installed from
    Event<const std::string&> OnAdvertisingIdReceived, OnLog;
    Event<> OnDestroyed;
};
