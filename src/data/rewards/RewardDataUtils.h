#pragma once

#include "data/rewards/RewardData.h"

class Json;

/// Decides what a chest, a gift box, a rank or a choice holds. It gives nothing to the player; see `RewardGiver`.
/// Unknown types, ranks and stages return an empty list. Random choices draw from `RandomService`.
class RewardDataUtils {
public:
    using Reward = std::shared_ptr<RewardData>;

    // ---- chests, gift boxes and choices ----
    static RewardList GetNextRewardData(RewardType rewardType, const RewardList& initialRewardData = {});
    /// Returns three rewards. Three initial rewards are returned unchanged.
    static RewardList GetNextChestRewardData(const RewardList& initialRewardData = {});
    static RewardList GetNextGiftBoxRewardData();
    /// Returns two options. Lives that would overflow the inbox are replaced.
    static RewardList GetNextSelectableRewardData(RewardList initialRewardData = {});
    static RewardList GetEpisodeChestRewardData();
    static Reward GetRescueLevelRewardData();

    // ---- live events ----
    /// `index` is the rank minus one, `stage` the difficulty from 1 to 3.
    static RewardList GetDuckRaceRewards(int index, int stage);
    static RewardList GetTrophyTournamentRewards(int rank);
    // The welcome gifts.
    static Reward GetTrophyTournamentStartedReward();
    static Reward GetDuckRaceStartedReward();
    static RewardList GetChampionsLeagueRewards(int rank);
    /// `rank` is the chest's position in the running team quest, from 0.
    static RewardList GetTeamQuestChestRewardData(int rank);
    static RewardList GetMarathonSelectableRewards();
    static RewardList GetMarathonRedChestRewards();
    static RewardList GetMarathonBlueChestRewards();
    /// Reads "reward_type", "amount" and "is_unlimited".
    static Reward DeserializeRewardData(const Json& rewardNode);

    // ---- the order in which a chest's contents fly away; only the first `length` entries count ----
    static std::vector<int> GetChestRewardAnimationOrders(int length);
    static std::vector<int> GetDuckRaceRewardsAnimationOrders(int length);

    // ---- single rewards ----
    static Reward GetRandomPrelevelBooster(int amount);
    static Reward GetRandomInGameBooster(int amount);
    /// At least one of the six boosters must remain.
    static Reward GetRandomBooster(int amount, const std::vector<RewardType>& excludedRewardTypes = {});
    /// Returns null if neither type is available.
    static Reward TryGetRandomReward(RewardType reward1, RewardType reward2, int amount, bool isUnlimited);
    /// Returns `None` if neither type is available.
    static RewardType GetRandomRewardType(RewardType reward1, RewardType reward2);
    /// Boosters become available once the player has been introduced to them.
    static bool IsRewardAvailable(RewardType rewardType);
    static Reward GetDefaultCoinRewardData();
    static Reward GetAlternativeReward(const RewardData& otherReward);
};
