#pragma once

#include "data/rewards/RewardData.h"
#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

/// Pops up the rewards of a won puzzle or reflex party over the home scene, and lets them fly to their places.
class PuzzlePartyRewardAnimation final : public Component {
public:
    static void Describe(Description<PuzzlePartyRewardAnimation>& d);

    std::vector<Ref<SceneObject>> RewardScaleContainers;  // at least one for each reward

    /// Creates one, plays it to its end and destroys it.
    static Routine Play(RewardList rewardData);
};

/// A heap of coins in the middle of the home scene that bursts into the coin counter.
class CoinPartyReward {
public:
    /// The counter must already delay the amount. The sequence ends with the home scene at the latest.
    static Sequence StartCollectToSourceAnimation(int amount);
};
