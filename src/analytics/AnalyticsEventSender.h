#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// Hands analytics events to the client, on a thread of its own.
class AnalyticsEventSender final : public ApplicationScoped<AnalyticsEventSender> {
public:
    void Init() { NOT_BUILT_YET("analytics sender thread"); }
};
