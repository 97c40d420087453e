#include "data/rewards/RewardDataUtils.h"

#include "app/random/RandomService.h"
#include "data/rewards/RewardData.h"

using enum RewardType;

static std::shared_ptr<RewardData> OneOf(const std::vector<RewardType>& types, int amount) {
    const RewardType type = types.at(size_t(RandomService::Instance().Random(0, int(types.size()))));
    return std::make_shared<RewardData>(RewardData{.RewardType = type, .Amount = amount});
}

std::shared_ptr<RewardData> RewardDataUtils::GetRandomPrelevelBooster(int amount) {
    return OneOf({Rocket, Bomb, Plane}, amount);
}

std::shared_ptr<RewardData> RewardDataUtils::GetRandomInGameBooster(int amount) {
    return OneOf({Hammer, AnvilGlove, Dice}, amount);
}

std::shared_ptr<RewardData> RewardDataUtils::GetRandomBooster(int amount,
                                                              const std::vector<RewardType>& excludedRewardTypes) {
    std::vector<RewardType> types = {Hammer, AnvilGlove, Dice, Rocket, Bomb, Plane};
    for (const RewardType excluded : excludedRewardTypes) std::erase(types, excluded);
    return OneOf(types, amount);
}
