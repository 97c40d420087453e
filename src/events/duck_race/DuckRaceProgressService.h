#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// Simulates the opponents of a duck race.
class DuckRaceProgressService final : public ApplicationScoped<DuckRaceProgressService> {
public:
    NOT_BUILT_YET("live event");
    /// In seconds of the game's clock, or -1 if nobody will pass the player.
    int64_t GetNextPassingOpponentTime() const { return -1; }
};
