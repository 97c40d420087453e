#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/rewards/RewardType.h"

/// One reward from any source. The code that creates it also grants it, and views only show it. The exceptions are the
/// double cube, which is granted when it lands, and an option that the player chooses.
struct RewardData {
    ::RewardType RewardType{};  // 0 is no valid type
    int Amount = 0;             // pieces, or minutes when unlimited
    bool IsUnlimited = false;
    std::vector<std::shared_ptr<RewardData>> Rewards;  // what a chest, gift box or choice holds
    std::string AdditionalData;                        // of a marathon's chest: its kind
};
