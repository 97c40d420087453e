#pragma once

#include "app/ui/Sorting.h"
#include "data/rewards/RewardData.h"
#include "engine/animation/Tween.h"

class ParticleSystem;
class RewardBadge;

/// One item out of a chest, a gift box, a card or a purchase. Its container creates it (see
/// `RewardBase::GetChestRewardTemplate`), places it, and later lets it fly to the place where the item belongs.
class BaseChestReward : public Component {
public:
    static void Describe(Description<BaseChestReward>& d);

    Ref<SpriteRenderer> MainSprite;
    Ref<ParticleSystem> HitParticle, GlowParticle;
    Ref<::RewardBadge> RewardBadge;  // optional
    bool IsUnlimited = false;
    int RewardAmount = 0;  // minutes if unlimited

    virtual void Initialize(InventoryType inventoryType, int amount, bool fromShop);
    void InitializeWith(const RewardData& reward);
    void InitializeBadge(InventoryType type, int amount);
    bool IsBadgeActive() const;

    virtual void SetSortingOffset(Sorting sorting);
    virtual void SetSortingLayer(int layerId) { SetSortingOffset({layerId, 0}); }
    virtual void FadeIn();
    void FadeOut(float duration);

    std::array<ParticleSystem*, 2> GetParticles() const;
    virtual void PlayHitParticle();
    void PlayParticles();
    void StopAllParticles();

    /// Whether a container pauses between the previous item's flight and this one's.
    virtual bool ShouldWaitForNextAnimation() const { return true; }
    /// Starts the flight and returns its duration in seconds. Hearts and boosters destroy themselves when they land;
    /// the container destroys the others.
    float StartCollectToSourceAnimation(std::function<void()> onComplete = {});
    bool IsFlying() const { return _claimSequence.IsActive(); }

protected:
    /// Builds the flight with its landing. May return an empty sequence if nothing flies.
    virtual Sequence CreateFlight() = 0;
    virtual bool EndsOnLanding() const { return true; }
    /// The seconds that the container waits beyond the landing.
    virtual float PauseAfterLanding() const { return 0; }

private:
    Tween _fadeInSequence;
    Sequence _fadeOutSequence, _claimSequence;
};
