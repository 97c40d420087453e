#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// What levels pay, as the player's variant of the test has it.
class CoinRewardController {
public:
    int InitialCoinAmount() const { return 2000; }
    int BaseCoinRewardForNormalLevel() const { return 15; }
    int BaseCoinRewardForHardLevel() const { return 100; }
    int BaseCoinRewardForSuperHardLevel() const { return 150; }
};

/// Tries other coin rewards with some players.
class CoinAbTestService final : public ApplicationScoped<CoinAbTestService> {
public:
    /// Was decided before analytics could be told.
    bool IsAnalyticsDataWaiting = false;
    const CoinRewardController& RewardController() const { return _rewardController; }
    void SendAnalyticsData(bool force) { NOT_BUILT_YET("coin A/B test"); }

private:
    CoinRewardController _rewardController;
};
