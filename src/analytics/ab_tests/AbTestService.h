#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// The A/B tests that this player is in.
class AbTestService final : public ApplicationScoped<AbTestService> {
public:
    void FetchAbTests() { NOT_BUILT_YET("A/B tests"); }
    void FetchAbTestStatuses() {}
    void SetupEnteredAbTests() {}
};
