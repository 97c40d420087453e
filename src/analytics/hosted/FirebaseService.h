#pragma once

#include "analytics/hosted/HostedClients.h"
#include "app/scopes/ServiceScope.h"

struct FirebaseEventNames {
    static constexpr const char* AppsflyerSendEventException = "AppsFlyerSendEventException";
    static constexpr const char* AppsflyerBillingProductNull = "AppsFlyerBillingProductNull";
    static constexpr const char* D1Level25End = "d1_level25";
    static constexpr const char* ZipExtractFailed = "ZipExtractFailed";
    static constexpr const char* DatabaseInsertFailed = "DatabaseInsertFailed";
    static constexpr const char* DatabaseDeleteFailed = "DatabaseDeleteFailed";
    static constexpr const char* OfflineLevelDataReadFailed = "OfflineLevelDataReadFailed";
    static constexpr const char* LockCounterBelowZero = "LockCounterBelowZero";
};

/// The one entry to the hosted analytics, push messaging and crash reporting. Until the client is ready, events and
/// errors are dropped, while the user id and the token registration are remembered.
class FirebaseService final : public ApplicationScoped<FirebaseService> {
public:
    void Initialize();
    void Destroy() override;
    void SetUserId();
    void EnableTokenRegistrationOnInit();

    // Safe from any thread.
    static void LogEvent(const std::string& eventName, const HostedAnalyticsClient::Parameters& parameters = {});
    static void LogException(const std::string& message);

    /// Empty until the client has answered.
    std::string AppInstanceId;

private:
    void OnDependenciesChecked(const std::string& status);
    void GetAppInstanceId();

    bool _isSetUserIdCalledBeforeInitialize = false;
    bool _isSetTokenRegistrationOnInitCalledBeforeInitialize = false;
};
