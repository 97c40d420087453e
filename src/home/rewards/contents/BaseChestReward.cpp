/*
 * Holds what all items share: the amount and its badge, the fades, the particles and the start of
 * the flight. Subclasses build the flight in `CreateFlight`, and `StartCollectToSourceAnimation`
 * adds the clean-up and tells the container how long to wait.
 */
#include "home/rewards/contents/BaseChestReward.h"

#include "engine/particles/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"
#include "home/rewards/RewardFlight.h"
#include "home/rewards/views/RewardBadge.h"

void BaseChestReward::Describe(Description<BaseChestReward>& d) {
    FIELDS(MainSprite, HitParticle, GlowParticle);
    FIELD(RewardBadge).Optional();
}

void BaseChestReward::Initialize(InventoryType inventoryType, int amount, bool) {
    IsUnlimited = InventoryTypeUtil::IsUnlimited(inventoryType);
    RewardAmount = amount;
    InitializeBadge(inventoryType, amount);
}

void BaseChestReward::InitializeWith(const RewardData& reward) {
    // Type and unlimited flag are folded into one inventory id, from which `Initialize` derives
    // `IsUnlimited` again.
    Initialize(RewardTypeExtensions::ToInventoryId(reward.RewardType, reward.IsUnlimited), reward.Amount, false);
}

void BaseChestReward::InitializeBadge(InventoryType type, int amount) {
    if (RewardBadge) RewardBadge->Initialize(type, amount, InventoryTypeUtil::IsUnlimited(type));
}

bool BaseChestReward::IsBadgeActive() const {
    return RewardBadge && RewardBadge->IsEnabled() && RewardBadge->Object()->IsActive();
}

void BaseChestReward::SetSortingOffset(Sorting sorting) { ApplySortingOffset(*Object(), sorting); }

void BaseChestReward::FadeIn() {
    // An earlier fade must stop first, or two tweens would write the same alpha.
    _fadeInSequence.Kill();
    MainSprite->SetColor({1, 1, 1, 0});
    _fadeInSequence = FadeTo(MainSprite, 1, 5 / 60.0f);
}

void BaseChestReward::FadeOut(float duration) {
    // The glow is made of particles, which the sprite fade below doesn't reach, so it is switched
    // off at once.
    GlowParticle->Object()->SetActive(false);
    _fadeOutSequence.Kill();
    _fadeOutSequence = Sequence(this);
    for (SpriteRenderer* const sprite : Object()->GetComponentsBelow<SpriteRenderer>())
        _fadeOutSequence.Insert(0, FadeTo(sprite, 0, duration).SetEase(Ease::InOutSine));
    if (RewardBadge) RewardBadge->FadeOut(_fadeOutSequence, duration);
}

std::array<ParticleSystem*, 2> BaseChestReward::GetParticles() const { return {HitParticle.Get(), GlowParticle.Get()}; }
void BaseChestReward::PlayHitParticle() { HitParticle->Play(); }

void BaseChestReward::PlayParticles() {
    for (ParticleSystem* const particles : GetParticles()) particles->Play();
}

void BaseChestReward::StopAllParticles() {
    for (ParticleSystem* const particles : GetParticles()) particles->Stop();
}

float BaseChestReward::StartCollectToSourceAnimation(std::function<void()> onComplete) {
    GlowParticle->Stop(StopMode::StopAndClear);
    _claimSequence.Kill();
    _claimSequence = CreateFlight();
    // Nothing flies: the container gets 0 seconds, `onComplete` isn't called and the item stays
    // until its container destroys it.
    if (!_claimSequence) return 0;
    _claimSequence.OnComplete([this, onComplete = std::move(onComplete)] {
        if (EndsOnLanding()) Destroy(Object());
        if (onComplete) onComplete();
    });
    // A flight of 1 second gives 1 for most items, but about 1.28 for a heart on a card, which
    // adds 17/60.
    return _claimSequence.Duration() + PauseAfterLanding();
}
