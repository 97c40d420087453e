#pragma once

#include "app/scopes/ServiceScope.h"

/// Asks the A/B service which tests the player takes part in, enters those whose conditions hold, and puts the entered
/// ones into effect at every start. Its state is in the player's database. No failure stops the game.
class AbTestService final : public ApplicationScoped<AbTestService> {
public:
    /// These two send nothing before the first login.
    void FetchAbTests();
    /// Removes the level tests that have ended. Tests of other kinds stay for good.
    void FetchAbTestStatuses();

    void SetupEnteredAbTests();
    /// Enters the tests that were kept for later and whose conditions hold by now, without asking the service.
    void ProcessSavedAbTests();
};
