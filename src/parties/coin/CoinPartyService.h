#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "parties/Party.h"

/// The coin parties.
class CoinPartyService final : public ApplicationScoped<CoinPartyService> {
public:
    NOT_BUILT_YET("the coin party");
    int TryToPlayCoinPartyEntryCost = 0;  // the coins paid for the try that the player has started
    std::vector<std::shared_ptr<Party>> CoinPartyList() const { return {}; }
    std::vector<std::shared_ptr<Party>> UpcomingCoinPartyList() const { return {}; }
};
