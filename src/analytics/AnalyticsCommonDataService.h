#pragma once

#include "analytics/InstallationId.h"
#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// What every analytics event carries: session, device, player.
class AnalyticsCommonDataService final : public ApplicationScoped<AnalyticsCommonDataService> {
public:
    /// Calls back when the data are there.
    void Init(std::function<void()> onInitialized) {
        NOT_BUILT_YET("common analytics data");
        onInitialized();
    }
    void OnFocusOut() {}
    void OnFocusIn() {}

    const std::string DeviceId = InstallationId::ReadOrCreate();
};
