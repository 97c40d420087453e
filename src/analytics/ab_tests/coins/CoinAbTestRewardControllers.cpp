/*
 * Builds the rewards that each coin group gets from gift boxes, daily bonuses, marathons and
 * episode chests. The base class gives the control figures, and the two variants override what
 * differs. Shared methods of the base call the overridable ones, so the tutorial data and the
 * chest of the first episode follow the group without being overridden themselves.
 */
#include "analytics/ab_tests/coins/CoinAbTestRewardControllers.h"

#include "analytics/payloads/JsonBuilding.h"
#include "app/random/RandomService.h"
#include "data/inbox/InboxService.h"
#include "data/rewards/RewardData.h"
#include "data/rewards/RewardDataUtils.h"
#include "episodes/tasks/StarTaskService.h"

using enum RewardType;
using Rewards = CoinAbTestRewardControllerBase::Rewards;

static std::shared_ptr<RewardData> Pieces(RewardType type, int amount) {
    return std::make_shared<RewardData>(RewardData{.RewardType = type, .Amount = amount});
}

// `Amount` holds minutes when `IsUnlimited` is set: `Minutes(Rocket, 10)` is ten minutes of
// unlimited rockets, while `Pieces(Rocket, 1)` is a single one.
static std::shared_ptr<RewardData> Minutes(RewardType type, int minutes) {
    return std::make_shared<RewardData>(RewardData{.RewardType = type, .Amount = minutes, .IsUnlimited = true});
}

static std::shared_ptr<RewardData> GiftBoxLives() {
    // Five lives are offered only if the inbox has room for five. Otherwise the player gets 15
    // minutes of unlimited lives. The choice is made when the reward is built, so a later call can
    // give the other one.
    return InboxService::Instance().HasRoomFor(5) ? Pieces(Life, 5) : Minutes(Life, 15);
}

// The groups differ only in the first of the eight rewards: 300 coins for control, 100 for variant
// one and ten minutes of bombs for variant two.
static Rewards DailyBonusWith(std::shared_ptr<RewardData> first) {
    return {std::move(first),  Pieces(Hammer, 1),   Pieces(AnvilGlove, 1), Pieces(Dice, 1),
            Pieces(Rocket, 1), Minutes(Rocket, 10), Pieces(Bomb, 1),       Pieces(Plane, 1)};
}

// ---- control ----

Rewards CoinAbTestRewardControllerBase::GetNextGiftBoxRewardData() const {
    return {GiftBoxLives(), Pieces(Coin, 300), GetRandomBoosterReward(2)};
}

std::string CoinAbTestRewardControllerBase::GetLabyrinthPartyStepRewardsDataForTutorial() const {
    // The control group's getter returns nullopt, which has to be replaced by figures here because
    // the text needs a list. Variant one gives {"step_rewards": [50,100,150]}, control gives 100,
    // 200 and 300.
    const std::vector<int> rewards = GetLabyrinthPartyStepRewards().value_or(std::vector{100, 200, 300});
    return R"({"step_rewards": [)" + JoinNumbers(rewards, ",") + "]}";
}

Rewards CoinAbTestRewardControllerBase::GetDailyBonusRewards() const { return DailyBonusWith(Pieces(Coin, 300)); }

// Every episode chest must hold a `MovieShoot`: claiming it starts the next episode.
Rewards CoinAbTestRewardControllerBase::GetEpisodeOneChestRewardData() const {
    return {Pieces(Coin, 500), Pieces(MovieShoot, 1), Pieces(Bomb, 1)};
}

Rewards CoinAbTestRewardControllerBase::GetEpisodeChestRewardData() const {
    // Only the first episode's chest depends on the group. Later chests are the same for all and
    // hold no coins.
    if (StarTaskService::Instance().ShownEpisodeId == 1) return GetEpisodeOneChestRewardData();
    return {Minutes(Life, 60), Pieces(MovieShoot, 1), Minutes(Rocket, 30),
            Pieces(Hammer, 1), Pieces(Dice, 1),       Pieces(AnvilGlove, 1)};
}

std::shared_ptr<RewardData> CoinAbTestRewardControllerBase::GetRandomBoosterReward(int amount) const {
    return RandomService::Instance().Random(0, 2) == 1 ? RewardDataUtils::GetRandomInGameBooster(amount)
                                                       : RewardDataUtils::GetRandomPrelevelBooster(amount);
}

// ---- variant one ----

Rewards CoinAbTestRewardControllerVariantOne::GetNextGiftBoxRewardData() const {
    return {GiftBoxLives(), Pieces(Coin, 200), GetRandomBoosterReward(2)};
}

void CoinAbTestRewardControllerVariantOne::GetMarathonModifiedRewards(int step, RewardData& reward) const {
    if (reward.RewardType != Coin) return;
    // A step without a case keeps its amount: 400 coins become 300 at step 9 but stay 400 at step
    // 10.
    switch (step) {
        case 1: reward.Amount = 100; break;
        case 9: reward.Amount = 300; break;
        case 13: reward.Amount = 500; break;
        case 18: reward.Amount = 2000; break;
    }
}

Rewards CoinAbTestRewardControllerVariantOne::GetDailyBonusRewards() const { return DailyBonusWith(Pieces(Coin, 100)); }

// An override replaces the whole chest, so it must list the `MovieShoot` itself. The 250 coins are
// half of control's, and a rocket and a plane are added.
Rewards CoinAbTestRewardControllerVariantOne::GetEpisodeOneChestRewardData() const {
    return {Pieces(Coin, 250), Pieces(MovieShoot, 1), Pieces(Rocket, 1), Pieces(Bomb, 1), Pieces(Plane, 1)};
}

// ---- variant two ----

Rewards CoinAbTestRewardControllerVariantTwo::GetNextGiftBoxRewardData() const {
    // Drawn before the list is built, because its type is passed to the second draw. The two
    // single boosters take the place of the coins and the pair of boosters in the other groups.
    const std::shared_ptr<RewardData> booster = GetRandomBoosterReward(1);
    return {GiftBoxLives(), booster, RewardDataUtils::GetRandomBooster(1, {booster->RewardType})};
}

void CoinAbTestRewardControllerVariantTwo::GetMarathonModifiedRewards(int step, RewardData& reward) const {
    // Also makes a second call harmless: 300 coins at step 13 become two bombs, and since the
    // reward is then no longer `Coin`, it is left alone from there on.
    if (reward.RewardType != Coin) return;
    const auto replaceWith = [&](RewardType type, int amount) {
        reward.RewardType = type;
        reward.Amount = amount;
    };
    switch (step) {
        case 1: return replaceWith(Dice, 1);
        case 9: return replaceWith(AnvilGlove, 1);
        case 13: return replaceWith(Bomb, 2);
        case 18: return replaceWith(Plane, 2);
    }
}

Rewards CoinAbTestRewardControllerVariantTwo::GetDailyBonusRewards() const { return DailyBonusWith(Minutes(Bomb, 10)); }

Rewards CoinAbTestRewardControllerVariantTwo::GetEpisodeOneChestRewardData() const {
    // Here the variant gives more coins than the others, 1000 against 500 for control and 250 for
    // variant one. The remaining rewards match variant one's.
    return {Pieces(Coin, 1000), Pieces(MovieShoot, 1), Pieces(Rocket, 1), Pieces(Bomb, 1), Pieces(Plane, 1)};
}
