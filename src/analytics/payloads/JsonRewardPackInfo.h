#pragma once

#include <memory>
#include <string>
#include <vector>

class Json;
struct RewardData;
enum class RewardType;

/// One reward as events report it.
struct JsonRewardPackInfo {
    /// A suffix is appended to the type after "_".
    explicit JsonRewardPackInfo(const RewardData& reward, const std::string& suffix = "");
    JsonRewardPackInfo(RewardType rewardType, int amount, bool isUnlimited);

    Json Serialize() const;
    /// Returns null if there are no rewards.
    static Json ListOf(const std::vector<std::shared_ptr<RewardData>>& rewards, const std::string& suffix = "");

    std::string reward_type;
    int reward_amount = 0;  // seconds for an unlimited reward
};
