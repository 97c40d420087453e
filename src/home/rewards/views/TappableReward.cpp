/*
 * Guards a view's own tap with a flag that an accepted tap clears, and controls the view's glow.
 * Set the action first and enable taps afterwards, because setting it disables them.
 */
#include "home/rewards/views/TappableReward.h"

#include "app/ui/touch/ActionButton.h"
#include "engine/particles/ParticleSystem.h"

void TappableReward::Describe(Description<TappableReward>& d) {
    d.Base<RewardBase>();
    FIELDS(Animator, GlowParticles, TapToClaimButton);
}

void TappableReward::Initialize(std::shared_ptr<::RewardData> rewardData, IClaimAnimation& host) {
    RewardBase::Initialize(std::move(rewardData), host);
    SortLikeHost();
}

void TappableReward::InitializeTapToClaim(std::function<void()> onTapToClaimPressed) {
    TapToClaimButton->AssignLockCheck([] { return false; });
    TapToClaimButton->AssignAction([this, action = std::move(onTapToClaimPressed)] {
        if (!_tapEnabled) return;
        // Must precede the action, so that the action can enable taps again. An empty action still
        // uses up the tap.
        SetTapEnabled(false);
        if (action) action();
    });
    SetTapEnabled(false);
}

// The sound follows the flag, so a refused tap is silent.
void TappableReward::SetTapEnabled(bool enabled) { _tapEnabled = TapToClaimButton->SoundEnabled = enabled; }

void TappableReward::SetTapActive(bool active) {
    SetTapEnabled(active);
    TapToClaimButton->Object()->SetActive(active);
}

void TappableReward::PlayGlowParticles() {
    for (const auto& glow : GlowParticles) glow->Play();
}

void TappableReward::FadeGlow() {
    GlowParticle->Stop(StopMode::StopEmitting);
    // Triple speed ends a particle with 1.5 s left in 0.5 s.
    for (const auto& glow : GlowParticles) glow->SetSimulationSpeed(3);
    TrailParticle->Stop(StopMode::StopAndClear);
}
