#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/rewards/RewardType.h"

struct RewardData;
using RewardList = std::vector<std::shared_ptr<RewardData>>;

/// One reward from any source. The code that creates it also grants it, and views only show it. The exceptions are an
/// option that the player chooses, and the double cube: `MarathonEventService::ClaimDoubleScore` grants it as it lands.
struct RewardData {
    ::RewardType RewardType{};  // 0 is no valid type
    int Amount = 0;             // pieces, or minutes when unlimited
    bool IsUnlimited = false;
    RewardList Rewards;          // what a chest, gift box or choice holds
    std::string AdditionalData;  // of a marathon's chest: its kind
};

inline std::shared_ptr<RewardData> MakeReward(RewardType type, int amount, bool isUnlimited = false) {
    return std::make_shared<RewardData>(RewardData{type, amount, isUnlimited, {}, {}});
}
inline std::shared_ptr<RewardData> MakeUnlimitedReward(RewardType type, int minutes) {
    return MakeReward(type, minutes, true);
}
/// For a chest, a gift box or a choice.
inline std::shared_ptr<RewardData> MakeRewardContainer(RewardType type, RewardList contents) {
    return std::make_shared<RewardData>(RewardData{type, 1, false, std::move(contents), {}});
}
