#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// The running duel and its opponent.
class LightningDuelOpponentService final : public ApplicationScoped<LightningDuelOpponentService> {
public:
    NOT_BUILT_YET("live event");
    int64_t RemainingTime() const { return 0; }
};
