#pragma once

#include "analytics/ab_tests/coins/CoinAbTestService.h"
#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// A/B tests whose answer the first level waits for, for a second at most.
class EarlyAbTestService final : public ApplicationScoped<EarlyAbTestService> {
public:
    enum class State { Inactive, Waiting, Processed, GivenUp };
    State CurrentState() const { return State::Inactive; }

    void SetupEnteredAbTests() { CoinAbTestService::Instance().TrySetupCoinAbTest(); }
    void SetNeedSync(bool needSync) { NOT_BUILT_YET("early A/B tests"); }
    void FetchAbTests() {}
    /// Ends with the answer, or when it came too late.
    Routine TryWaitResponseUntilTimeOut() { co_return; }
};
