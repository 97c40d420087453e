#pragma once

#include <optional>

#include "app/scopes/ServiceScope.h"

/// The ids that every event carries. They are fetched from the client within the first frames and never stored. If the
/// client has no device id, it is asked again every minute and when the game is resumed.
class AnalyticsCommonDataService final : public ApplicationScoped<AnalyticsCommonDataService> {
public:
    static constexpr int SessionTimeoutMinutes = 10;

    AnalyticsCommonDataService();

    /// Calls back once the database is open and the device id is known.
    void Init(std::function<void()> onInitialized);
    void UpdateSessionId();
    void OnFocusOut();
    /// Starts a new session if the game was away for longer than the timeout.
    void OnFocusIn();

    const std::string AppVersion;
    std::string SessionId;
    /// Empty until it is known. The backend identifies the player by it.
    std::string DeviceId;
    std::optional<std::string> AdvertisingId, SharedDeviceId;

private:
    Routine FetchInitialData(std::function<void()> onInitialized);
    bool TryGetDeviceId();

    int _resumes = 0;
};
