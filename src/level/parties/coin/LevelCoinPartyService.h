#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// Coins collected in a running coin party.
class LevelCoinPartyService final : public LevelSessionScoped<LevelCoinPartyService> {
public:
    int CurrentCoins = 0;
    /// Out of moves, the player may stake the coins.
    bool IsRiskConditionMet() const { return false; }
    /// The moves and the coin targets of all risk rounds.
    std::vector<int> AllRiskMoves() const { return {}; }
    std::vector<int> AllRiskCoins() const { return {}; }
    void IncreaseCoin() {
        ++CurrentCoins;
        NOT_BUILT_YET("risks, and the number on the display");
    }
};
