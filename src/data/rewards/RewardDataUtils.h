#pragma once

#include <memory>
#include <vector>

#include "app/NotBuiltYet.h"

struct RewardData;
enum class RewardType;

NOT_BUILT_YET("the rewards of ranks, chests and choices");

/// Decides what a reward holds. It grants nothing.
class RewardDataUtils {
public:
    static std::shared_ptr<RewardData> GetRandomPrelevelBooster(int amount);
    static std::shared_ptr<RewardData> GetRandomInGameBooster(int amount);
    /// Picks among all six boosters; at least one must remain after the exclusions.
    static std::shared_ptr<RewardData> GetRandomBooster(int amount, const std::vector<RewardType>& excludedRewardTypes);
};
