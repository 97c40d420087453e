#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// Coins collected in a running coin party.
class LevelCoinPartyService final : public LevelSessionScoped<LevelCoinPartyService> {
public:
    int CurrentCoins = 0;
    /// Out of moves, the player may stake the coins.
    bool IsRiskConditionMet() const { return false; }
    void IncreaseCoin() {
        ++CurrentCoins;
        NOT_BUILT_YET("risks, and the number on the display");
    }
};
