#pragma once

#include "app/scopes/ServiceScope.h"

struct HttpResponse;

/// Handles the test that starts before the player has an account: the coin group is drawn on the device, and reported
/// to the A/B service after the first login.
class EarlyAbTestService final : public ApplicationScoped<EarlyAbTestService> {
public:
    static constexpr float MaxWaitSeconds = 1;

    /// Call before the first level is built.
    void SetupEnteredAbTests();

    // The first level can wait briefly for a test that the backend decides. No such test runs at present, so
    // `FetchAbTests` sends no request and nothing waits.
    void FetchAbTests();
    bool IsWaitingForResponseOrTimeout() const { return _state == EarlyAbTestState::Waiting; }
    Routine TryWaitResponseUntilTimeOut();
    void ConsumeResponse(const HttpResponse& response);
    Event<> OnDiscard;

    /// Marks whether the coin group still has to be reported.
    void SetNeedSync(bool needSync);
    /// Call whenever the A/B service has proved reachable.
    void TrySyncEarlyAbTests();

private:
    enum class EarlyAbTestState { Inactive, Waiting, Processed, Discarded };

    float SecondsWaited() const;

    EarlyAbTestState _state = EarlyAbTestState::Inactive;
    double _waitStartTime = 0;  // real seconds since launch
};
