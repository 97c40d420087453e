#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/rewards/RewardType.h"

/// One reward, whoever gives it. Whoever builds it also grants it; the views only show it, except for the double cube,
/// granted when it lands, and the option that a player chooses.
struct RewardData {
    int RewardType = 0;  // see `RewardType`; 0 is none that anybody knows
    int Amount = 0;      // pieces, or minutes when unlimited
    bool IsUnlimited = false;
    std::vector<std::shared_ptr<RewardData>> Rewards;  // what a chest, gift box or choice holds
    std::string AdditionalData;                        // of a marathon's chest: its kind
};
