#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

struct RewardData;

/// One coin economy: the figures that every source of rewards asks for. These are the control group's. Rewards are new
/// objects at every call.
class CoinAbTestRewardControllerBase {
public:
    using Rewards = std::vector<std::shared_ptr<RewardData>>;

    virtual ~CoinAbTestRewardControllerBase() = default;

    virtual int InitialCoinAmount() const { return 2000; }
    virtual int BaseCoinRewardForNormalLevel() const { return 15; }
    virtual int BaseCoinRewardForHardLevel() const { return 100; }
    virtual int BaseCoinRewardForSuperHardLevel() const { return 150; }
    virtual int RescueLevelCoinAmount() const { return 100; }
    virtual Rewards GetNextGiftBoxRewardData() const;
    /// For these two, nullopt means that the party's own data applies.
    virtual std::optional<std::vector<int>> GetCoinPartyEntryFees() const { return std::nullopt; }
    virtual std::optional<std::vector<int>> GetLabyrinthPartyStepRewards() const { return std::nullopt; }
    /// Returns party data as the server would send it.
    std::string GetLabyrinthPartyStepRewardsDataForTutorial() const;
    /// Changes the coin reward of a marathon step in place. Other rewards stay as they are.
    virtual void GetMarathonModifiedRewards(int step, RewardData& reward) const {}
    virtual Rewards GetDailyBonusRewards() const;
    virtual Rewards GetEpisodeOneChestRewardData() const;
    /// The chest of the episode that is shown.
    Rewards GetEpisodeChestRewardData() const;
    std::shared_ptr<RewardData> GetRandomBoosterReward(int amount) const;
};

class CoinAbTestRewardControllerControl final : public CoinAbTestRewardControllerBase {};

/// Fewer coins at the start and from events.
class CoinAbTestRewardControllerVariantOne final : public CoinAbTestRewardControllerBase {
public:
    int InitialCoinAmount() const override { return 1000; }
    int RescueLevelCoinAmount() const override { return 50; }
    Rewards GetNextGiftBoxRewardData() const override;
    std::optional<std::vector<int>> GetCoinPartyEntryFees() const override { return std::vector{0, 250, -1}; }
    std::optional<std::vector<int>> GetLabyrinthPartyStepRewards() const override { return std::vector{50, 100, 150}; }
    void GetMarathonModifiedRewards(int step, RewardData& reward) const override;
    Rewards GetDailyBonusRewards() const override;
    Rewards GetEpisodeOneChestRewardData() const override;
};

/// Fewer coins from levels, and boosters in place of the coins from events.
class CoinAbTestRewardControllerVariantTwo final : public CoinAbTestRewardControllerBase {
public:
    int BaseCoinRewardForNormalLevel() const override { return 10; }
    int BaseCoinRewardForHardLevel() const override { return 25; }
    int BaseCoinRewardForSuperHardLevel() const override { return 50; }
    int RescueLevelCoinAmount() const override { return 25; }
    Rewards GetNextGiftBoxRewardData() const override;
    std::optional<std::vector<int>> GetCoinPartyEntryFees() const override { return std::vector{0, 250, -1}; }
    std::optional<std::vector<int>> GetLabyrinthPartyStepRewards() const override { return std::vector{25, 50, 75}; }
    void GetMarathonModifiedRewards(int step, RewardData& reward) const override;
    Rewards GetDailyBonusRewards() const override;
    Rewards GetEpisodeOneChestRewardData() const override;
};
