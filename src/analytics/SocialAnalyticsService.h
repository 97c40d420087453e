#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// Builds the analytics events of teams and their chat.
class SocialAnalyticsService final : public ApplicationScoped<SocialAnalyticsService> {
public:
    void SendSocketErrorData(int errorCode, const std::string& errorMessage) { NOT_BUILT_YET("social analytics"); }
    void SendSocketCommandErrorData(int errorCode, float timeoutDuration) {}
};
