#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// Decides at which levels the champions league opens.
class ChampionsLeagueAbTestService final : public ApplicationScoped<ChampionsLeagueAbTestService> {
public:
    bool DoesLevelEligibleForCl() const {
        NOT_BUILT_YET("A/B test of the champions league");
        return false;
    }
};
