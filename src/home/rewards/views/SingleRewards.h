#pragma once

#include "engine/animation/Tween.h"
#include "engine/render/Sprite.h"
#include "home/rewards/views/RewardBase.h"

class RewardBadge;
class Text;

// The views of a reward that is shown alone. Each leaves on the host's tap and reports when it has landed.

/// Bursts into ten coins.
class RewardCoinBasket : public RewardBase {
public:
    static constexpr int CoinAssetCount = 10;
    static void Describe(Description<RewardCoinBasket>& d) { d.Base<RewardBase>(); }
    void StartCollectToSourceAnimation(IClaimAnimation& host) override;
};

/// A pile of coins with its amount.
class RewardCoins final : public RewardCoinBasket {
public:
    static void Describe(Description<RewardCoins>& d);

    Ref<SceneObject> RewardBadge;
    Ref<Text> AmountText;

    void Initialize(std::shared_ptr<::RewardData> rewardData, IClaimAnimation& host) override;
    void SetRewardBadgeStatus(bool status) { RewardBadge->SetActive(status); }
};

class RewardHeart final : public RewardBase {
public:
    static void Describe(Description<RewardHeart>& d);

    Ref<SceneObject> UnlimitedIcon;
    Ref<::RewardBadge> RewardBadge;

    void Initialize(std::shared_ptr<::RewardData> rewardData, IClaimAnimation& host) override;
    void StartCollectToSourceAnimation(IClaimAnimation& host) override;
};

/// A booster, without its amount.
class RewardSpecialItem final : public RewardBase {
public:
    static void Describe(Description<RewardSpecialItem>& d);

    Ref<SpriteRenderer> SpecialItemSpriteRenderer;
    std::vector<Asset<Sprite>> ItemSprites;  // in the order of `RewardType`, from the hammer to the plane
    Ref<SceneObject> UnlimitedIcon;

    void Initialize(std::shared_ptr<::RewardData> rewardData, IClaimAnimation& host) override;
    void StartCollectToSourceAnimation(IClaimAnimation& host) override;
};

/// Minutes of double score in the marathon. They start when it lands, so this view gives its own reward.
class RewardDoubleCube final : public RewardBase {
public:
    static void Describe(Description<RewardDoubleCube>& d) { d.Base<RewardBase>(); }
    void StartCollectToSourceAnimation(IClaimAnimation& host) override;
};
