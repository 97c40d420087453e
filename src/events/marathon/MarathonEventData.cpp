/*
 * Builds a marathon's steps from JSON, with their rewards filled in. Coins pass through the coin
 * test's controller, while chests and choices get their contents from RewardDataUtils. What the
 * player later receives is therefore settled here, at parsing, and not at the win.
 */
#include "events/marathon/MarathonEventData.h"

#include "analytics/ab_tests/coins/CoinAbTestService.h"
#include "data/rewards/RewardDataUtils.h"
#include "engine/util/Collections.h"
#include "engine/util/Json.h"

static RewardList DrawChestContents(int64_t chestType) {
    switch (chestType) {
        case MarathonEventData::RedChest: return RewardDataUtils::GetMarathonRedChestRewards();
        case MarathonEventData::BlueChest: return RewardDataUtils::GetMarathonBlueChestRewards();
        default: return RewardDataUtils::GetNextRewardData(RewardType::Chest);
    }
}

static std::shared_ptr<RewardData> ReadReward(int step, const Json& json) {
    const auto reward = RewardDataUtils::DeserializeRewardData(json);
    if (reward->RewardType == RewardType::Coin) {
        // Takes the step number from the JSON, not the position in the sorted list.
        CoinAbTestService::Instance().RewardController().GetMarathonModifiedRewards(step, *reward);
    } else if (reward->RewardType == RewardType::Chest) {
        reward->Rewards = DrawChestContents(json["chest_type"].Integer());
        // Keeps the chest type as text, which GetChestColor reads back.
        reward->AdditionalData = std::to_string(json["chest_type"].Integer());
    } else if (reward->RewardType == RewardType::Selectable) {
        reward->Rewards = RewardDataUtils::GetMarathonSelectableRewards();
    }
    return reward;
}

MarathonEventData::MarathonEventData(const Json& json) : Type(MarathonEventType(json["marathon_type"].Integer())) {
    for (const Json& entry : json["steps"].Items()) {
        const int step = int(entry["step"].Integer());
        Steps.push_back({step, int(entry["target"].Integer()), ReadReward(step, entry["reward"])});
    }
    // Steps numbered 10, 30, 20 end up at positions 0, 2 and 1; equal numbers keep their JSON
    // order.
    StableSortBy(Steps, [](const MarathonEventStep& step) { return step.Step; });
}

// Without a stored type the chest counts as red. An unknown number, or text that isn't a number,
// gives StandardChest.
int MarathonEventData::GetChestColor(const RewardData& reward) {
    if (reward.AdditionalData.empty()) return RedChest;
    const int chestType = std::atoi(reward.AdditionalData.c_str());
    return chestType == RedChest || chestType == BlueChest ? chestType : StandardChest;
}
