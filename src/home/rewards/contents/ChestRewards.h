#pragma once

#include "engine/render/Sprite.h"
#include "home/rewards/contents/BaseChestReward.h"

// The kinds of `BaseChestReward`. The "Selectable" ones sit on the cards of a choice.

/// Bursts into seven coins.
class ChestRewardCoins : public BaseChestReward {
public:
    static constexpr int CoinAssetCount = 7;
    static void Describe(Description<ChestRewardCoins>& d) { d.Base<BaseChestReward>(); }
    bool ShouldWaitForNextAnimation() const override { return false; }

protected:
    Sequence CreateFlight() override;
    bool EndsOnLanding() const override { return false; }
};

class ChestRewardSelectableCoin final : public ChestRewardCoins {
public:
    static void Describe(Description<ChestRewardSelectableCoin>& d) { d.Base<ChestRewardCoins>(); }

protected:
    Sequence CreateFlight() override;
};

class ChestRewardHeart : public BaseChestReward {
public:
    static void Describe(Description<ChestRewardHeart>& d);

    Ref<SpriteRenderer> UnlimitedIcon;
    Ref<ParticleSystem> TrailParticle;  // optional; plays during the flight

    void Initialize(InventoryType inventoryType, int amount, bool fromShop) override;

protected:
    Sequence CreateFlight() override;
    virtual float LandingScale() const { return 0.5f; }
};

class ChestRewardSelectableHeart final : public ChestRewardHeart {
public:
    static void Describe(Description<ChestRewardSelectableHeart>& d) { d.Base<ChestRewardHeart>(); }

protected:
    float LandingScale() const override { return 0.75f; }
    float PauseAfterLanding() const override { return 17 / 60.0f; }
};

/// A booster.
class ChestRewardSpecialItem final : public BaseChestReward {
public:
    static void Describe(Description<ChestRewardSpecialItem>& d);

    std::vector<Asset<Sprite>> ItemSprites, ShopItemSprites;  // hammer, wrecking ball, dice, rocket, bomb, plane

    void Initialize(InventoryType inventoryType, int amount, bool fromShop) override;

protected:
    Sequence CreateFlight() override;
};

class ChestRewardSelectableSpecialItem final : public BaseChestReward {
public:
    static void Describe(Description<ChestRewardSelectableSpecialItem>& d);

    std::vector<Asset<Sprite>> ItemSprites;  // in the same order

    void Initialize(InventoryType inventoryType, int amount, bool fromShop) override;

protected:
    Sequence CreateFlight() override;
};

class MovieShootAnimator;
class MovieShootController;

/// The projector in an episode's chest. It doesn't fly: it starts the next episode when the chest is gone.
class ChestRewardMovieShoot final : public BaseChestReward {
public:
    static void Describe(Description<ChestRewardMovieShoot>& d);

    Ref<::MovieShootAnimator> MovieShootAnimator;

    void Initialize(InventoryType, int, bool) override {}
    void FadeIn() override;
    void OnDestroy() override;

protected:
    Sequence CreateFlight() override;

private:
    Ref<MovieShootController> _controller;
};
