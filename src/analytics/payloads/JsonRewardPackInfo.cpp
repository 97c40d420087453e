#include "analytics/payloads/JsonRewardPackInfo.h"

#include "analytics/LevelStatistics.h"
#include "analytics/payloads/JsonBuilding.h"
#include "data/rewards/RewardData.h"

JsonRewardPackInfo::JsonRewardPackInfo(RewardType rewardType, int amount, bool isUnlimited)
    : reward_type(LevelStatistics::GetInventoryItemName(RewardTypeExtensions::ToInventoryId(rewardType, isUnlimited))),
      reward_amount(isUnlimited ? amount * 60 : amount) {}

JsonRewardPackInfo::JsonRewardPackInfo(const RewardData& reward, const std::string& suffix)
    : JsonRewardPackInfo(reward.RewardType, reward.Amount, reward.IsUnlimited) {
    if (reward.RewardType == RewardType::CLTrophy) reward_type = "cl_trophy";
    if (reward.RewardType == RewardType::DoubleCube) reward_type = "double_cube";
    if (!suffix.empty()) reward_type += "_" + suffix;
}

Json JsonRewardPackInfo::Serialize() const {
    return JsonObject({{"reward_type", reward_type}, {"reward_amount", reward_amount}});
}

Json JsonRewardPackInfo::ListOf(const std::vector<std::shared_ptr<RewardData>>& rewards, const std::string& suffix) {
    Json list;
    for (const auto& reward : rewards) list.Add(JsonRewardPackInfo(*reward, suffix).Serialize());
    return list;
}
