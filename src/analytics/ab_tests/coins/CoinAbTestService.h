#pragma once

#include "analytics/ab_tests/coins/CoinAbTestRewardControllers.h"
#include "app/scopes/ServiceScope.h"

struct AbTestResult;

/// Puts the player into one of three coin economies. A new player's group is drawn on the device, before the first
/// login; the A/B service may overwrite it later. The setting "coin_group" replaces the draw.
class CoinAbTestService final : public ApplicationScoped<CoinAbTestService> {
public:
    static constexpr const char* CoinAbTestServiceName = "20221219_coin_rewards";
    static constexpr int AbId = 524;
    static constexpr int Variant0Id = 1177, Variant1Id = 1178, Variant2Id = 1179;

    /// The current player's economy; the control group's for a player outside the test.
    const CoinAbTestRewardControllerBase& RewardController() const;

    bool IsInCoinAb() const;
    /// 0 is the control group; -1 outside the test.
    int VariantIndex() const;
    /// These two are 0 outside the test.
    int Id() const;
    int VariantId() const;

    /// Gives a player on level 1 a group and its starting coins, unless they have a group.
    void TrySetupCoinAbTest();
    /// Takes the group that the A/B service chose. The player's coins stay.
    void RestoreAbTest(const AbTestResult& result);
    /// Returns the group for a random number from 0 to 99.
    static int GroupOfDraw(int draw) { return draw < 33 ? 1 : draw < 66 ? 2 : 0; }

    void SendAnalyticsData(bool isClientDecided);
    /// Sends only if a group was recorded since the last call.
    void TrySendAnalyticsData(bool isClientDecided);

private:
    static int DecideVariant();
    void PerformVariantOperations(int group);

    bool _shouldSendAnalyticsData = false;
};
