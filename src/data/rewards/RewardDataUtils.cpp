#include "data/rewards/RewardDataUtils.h"

#include "analytics/ab_tests/coins/CoinAbTestService.h"
#include "app/random/RandomService.h"
#include "board/boosters/PrelevelBoosterService.h"
#include "data/inbox/InboxService.h"
#include "data/inventory/InventoryService.h"
#include "engine/util/Json.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "events/team_quest/TeamQuestEventService.h"
#include "events/trophy_tournament/TrophyTournamentEventService.h"
#include "tutorials/MainTutorialService.h"

using enum RewardType;
using Reward = RewardDataUtils::Reward;

namespace {
constexpr int ChestLives = 5;

int Draw(size_t count) { return RandomService::Instance().Random(0, int(count)); }
RewardType DrawFrom(const std::vector<RewardType>& types) { return types[size_t(Draw(types.size()))]; }
Reward One(RewardType type) { return MakeReward(type, 1); }
Reward Minutes(RewardType type, int minutes) { return MakeUnlimitedReward(type, minutes); }
Reward OneOf(RewardType first, RewardType second) {
    return RewardDataUtils::TryGetRandomReward(first, second, 1, false);
}
}  // namespace

// ---- chests, gift boxes and choices ----

RewardList RewardDataUtils::GetNextRewardData(RewardType rewardType, const RewardList& initialRewardData) {
    switch (rewardType) {
        case Chest: return GetNextChestRewardData(initialRewardData);
        case GiftBox: return GetNextGiftBoxRewardData();
        case Selectable: return GetNextSelectableRewardData(initialRewardData);
        default: return {};
    }
}

RewardList RewardDataUtils::GetNextChestRewardData(const RewardList& initialRewardData) {
    if (initialRewardData.size() == 3) return initialRewardData;
    Reward first, second;
    if (InboxService::Instance().HasRoomFor(ChestLives)) {
        first = MakeReward(Life, ChestLives);
        second = OneOf(Hammer, Dice);
        if (!second) second = OneOf(Rocket, Bomb);
        if (!second) second = MakeReward(Coin, 600 + 100 * Draw(5));
    } else {
        first = OneOf(Rocket, Bomb);
        if (!first) first = GetDefaultCoinRewardData();
        second = OneOf(Hammer, Dice);
        if (!second) second = GetAlternativeReward(*first);
    }
    return {first, second, GetDefaultCoinRewardData()};
}

RewardList RewardDataUtils::GetNextSelectableRewardData(RewardList options) {
    if (options.size() < 2) {
        options = GetNextChestRewardData(options);
        options.resize(2);
        return options;
    }
    for (const size_t i : {0u, 1u}) {
        const RewardData &option = *options[i], &other = *options[1 - i];
        if (option.RewardType != Life || option.IsUnlimited || InboxService::Instance().HasRoomFor(option.Amount))
            continue;
        options[i] = other.RewardType == Life && other.IsUnlimited ? MakeReward(Coin, 300) : Minutes(Life, 15);
    }
    return options;
}

RewardList RewardDataUtils::GetNextGiftBoxRewardData() {
    return CoinAbTestService::Instance().RewardController().GetNextGiftBoxRewardData();
}
RewardList RewardDataUtils::GetEpisodeChestRewardData() {
    return CoinAbTestService::Instance().RewardController().GetEpisodeChestRewardData();
}
Reward RewardDataUtils::GetRescueLevelRewardData() {
    return MakeReward(Coin, CoinAbTestService::Instance().RewardController().RescueLevelCoinAmount());
}

// ---- live events ----

RewardList RewardDataUtils::GetDuckRaceRewards(int index, int stage) {
    if (index < 0 || index > 2 || stage < 1 || stage > 3) return {};
    const Reward life = Minutes(Life, 15), rocket = Minutes(Rocket, 15), bomb = Minutes(Bomb, 15);
    const RewardList byStageAndIndex[3][3] = {
        {{life, rocket, bomb}, {life, rocket}, {life}},
        {{life, rocket, bomb, One(Hammer)}, {life, rocket, One(Hammer)}, {life, rocket}},
        {{One(Rocket), One(Bomb), One(Plane), One(Hammer), One(Dice), One(AnvilGlove)},
         {One(Rocket), One(Bomb), One(Plane), One(Hammer)},
         {One(Rocket), One(Bomb), One(Plane)}}};
    return byStageAndIndex[stage - 1][index];
}

RewardList RewardDataUtils::GetTrophyTournamentRewards(int rank) {
    if (!TrophyTournamentEventService::IsRewardedRank(rank)) return {};
    switch (rank) {
        case 1:
            return {Minutes(Life, 120), MakeReward(Rocket, 3), MakeReward(Plane, 3), One(Hammer),
                    One(Dice),          One(AnvilGlove)};
        case 2: return {Minutes(Life, 60), MakeReward(Rocket, 2), MakeReward(Plane, 2), One(Hammer), One(Dice)};
        case 3: return {Minutes(Life, 30), One(Rocket), One(Plane), One(Hammer)};
        default: return {One(Plane), One(Rocket)};
    }
}

Reward RewardDataUtils::GetTrophyTournamentStartedReward() { return Minutes(Life, 15); }
Reward RewardDataUtils::GetDuckRaceStartedReward() { return Minutes(Life, 15); }

RewardList RewardDataUtils::GetChampionsLeagueRewards(int rank) {
    constexpr int podiumCoins[] = {5000, 3000, 2000};
    if (rank < 1 || rank > ChampionsLeagueEventService::LastRewardedRank) return {};
    if (rank <= 3) return {MakeReward(Coin, podiumCoins[rank - 1])};
    return {One(Hammer), One(Dice), One(AnvilGlove)};
}

RewardList RewardDataUtils::GetTeamQuestChestRewardData(int rank) {
    const TeamQuestEventData* const event = TeamQuestEventService::Instance().ActiveEventData();
    if (!event || rank < 0 || rank >= int(event->TeamQuestChestModels.size())) return {};
    return event->TeamQuestChestModels[size_t(rank)].Rewards;
}

RewardList RewardDataUtils::GetMarathonSelectableRewards() {
    RewardList candidates{Minutes(Life, 60), Minutes(Plane, 15), Minutes(Rocket, 30), Minutes(Bomb, 30)}, options;
    while (options.size() < 2) {
        const auto drawn = candidates.begin() + Draw(candidates.size());
        options.push_back(*drawn);
        candidates.erase(drawn);
    }
    return options;
}

RewardList RewardDataUtils::GetMarathonRedChestRewards() {
    const bool fitsInbox = InboxService::Instance().HasRoomFor(ChestLives);
    return {fitsInbox ? MakeReward(Life, ChestLives) : Minutes(Life, 15), GetRandomPrelevelBooster(1),
            GetRandomInGameBooster(1)};
}

RewardList RewardDataUtils::GetMarathonBlueChestRewards() {
    return {Minutes(Life, 120), GetRandomPrelevelBooster(2), GetRandomInGameBooster(2)};
}

Reward RewardDataUtils::DeserializeRewardData(const Json& rewardNode) {
    const bool isUnlimited = rewardNode["is_unlimited"].Bool();
    const int64_t most = isUnlimited ? INT_MAX / 60 : INT_MAX;  // minutes are turned into seconds
    return MakeReward(RewardType(rewardNode["reward_type"].Integer()),
                      int(std::min(rewardNode["amount"].Integer(), most)), isUnlimited);
}

std::vector<int> RewardDataUtils::GetChestRewardAnimationOrders(int length) {
    switch (length) {
        case 3: return {0, 1, 2};
        case 5: return {0, 3, 4, 2, 1};
        case 6: return {0, 3, 4, 5, 2, 1};
        default: return {0, 1, 2, 3, 4, 5, 6};
    }
}

std::vector<int> RewardDataUtils::GetDuckRaceRewardsAnimationOrders(int length) {
    switch (length) {
        case 2: return {0, 1};
        case 3: return {0, 1, 2};
        case 5: return {3, 4, 1, 2, 0};
        default: return {0, 1, 2, 3, 4, 5, 6};
    }
}

// ---- single rewards ----

Reward RewardDataUtils::GetRandomPrelevelBooster(int amount) {
    return MakeReward(DrawFrom({Rocket, Bomb, Plane}), amount);
}
Reward RewardDataUtils::GetRandomInGameBooster(int amount) {
    return MakeReward(DrawFrom({Hammer, AnvilGlove, Dice}), amount);
}

Reward RewardDataUtils::GetRandomBooster(int amount, const std::vector<RewardType>& excludedRewardTypes) {
    std::vector candidates{Hammer, AnvilGlove, Dice, Rocket, Bomb, Plane};
    for (const RewardType excluded : excludedRewardTypes) std::erase(candidates, excluded);
    return MakeReward(DrawFrom(candidates), amount);
}

Reward RewardDataUtils::TryGetRandomReward(RewardType reward1, RewardType reward2, int amount, bool isUnlimited) {
    const RewardType type = GetRandomRewardType(reward1, reward2);
    return type == None ? nullptr : MakeReward(type, amount, isUnlimited);
}

RewardType RewardDataUtils::GetRandomRewardType(RewardType reward1, RewardType reward2) {
    const bool first = IsRewardAvailable(reward1), second = IsRewardAvailable(reward2);
    if (first && second) return DrawFrom({reward1, reward2});
    if (first) return reward1;
    return second ? reward2 : None;
}

bool RewardDataUtils::IsRewardAvailable(RewardType rewardType) {
    switch (rewardType) {
        case Rocket:
        case Bomb:
        case Plane: return InventoryService::Instance().CurrentLevel() >= PrelevelBoosterService::PrelevelUnlockLevel;
        case Hammer:
        case AnvilGlove:
        case Dice:
            return MainTutorialService::IsBoosterTutorialDone(RewardTypeExtensions::ToInventoryId(rewardType, false));
        default: return true;
    }
}

Reward RewardDataUtils::GetDefaultCoinRewardData() { return MakeReward(Coin, 200 + 100 * Draw(4)); }

Reward RewardDataUtils::GetAlternativeReward(const RewardData& otherReward) {
    if (otherReward.RewardType == Rocket) return One(Bomb);
    if (otherReward.RewardType == Bomb) return One(Rocket);
    return GetDefaultCoinRewardData();
}
