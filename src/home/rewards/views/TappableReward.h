#pragma once

#include "engine/animation/Animator.h"
#include "home/rewards/views/RewardBase.h"

class ActionButton;

/// Base of the animated reward views that take a tap of their own. The tap works while the interface is locked.
class TappableReward : public RewardBase {
public:
    static void Describe(Description<TappableReward>& d);

    Ref<::Animator> Animator;
    std::vector<Ref<ParticleSystem>> GlowParticles;
    Ref<ActionButton> TapToClaimButton;

    void Initialize(std::shared_ptr<::RewardData> rewardData, IClaimAnimation& host) override;
    /// Sets what the next accepted tap does, and disables taps. Each accepted tap disables them again.
    void InitializeTapToClaim(std::function<void()> onTapToClaimPressed);
    bool TapEnabled() const { return _tapEnabled; }
    void SetTapEnabled(bool enabled);
    /// Also shows or hides the button.
    void SetTapActive(bool active);

protected:
    void PlayGlowParticles();
    /// Lets the glow die away quickly and removes the trail.
    void FadeGlow();
    /// Runs a routine until it ends or the view is destroyed, also while the view is hidden.
    void Run(Routine routine) { StartRoutine(std::move(routine), {.whileInactive = true}); }

private:
    bool _tapEnabled = false;
};
