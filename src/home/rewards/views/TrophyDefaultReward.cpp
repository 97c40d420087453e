/*
 * Plays the bundle's arrival, and on collection dims the glow, fades the host and flies the
 * container to the play button.
 */
#include "home/rewards/views/TrophyDefaultReward.h"

#include "device/AudioService.h"
#include "engine/particles/ParticleSystem.h"
#include "home/rewards/RewardFlight.h"

REGISTER_COMPONENT(TrophyDefaultReward);

void TrophyDefaultReward::Describe(Description<TrophyDefaultReward>& d) {
    d.Base<TappableReward>();
    FIELD(RewardContainer);
}

void TrophyDefaultReward::PlayHitActions() {
    RewardBase::PlayHitActions();
    PlayBounceAnimation();
    PlayGlowParticles();
}

// The routine ends when the flight starts; the landing is handled in the completion callback. The
// text fades after 0.17 s, and the flight starts after 0.53 s.
Routine TrophyDefaultReward::PlayAnimation(IClaimAnimation* host) {
    SetTapActive(false);
    FadeGlow();
    co_await Seconds(10 / 60.0);
    host->PlayFadeOutText();
    co_await Seconds(22 / 60.0);
    host->PlayFadeOutAnimation();

    GlowParticle->Stop(StopMode::StopAndClear);
    AudioService::Instance().Play(AudioTag::UI_Inbox_Hearth_Hit);
    // Both flight scales are relative to the view's own: at 0.8 they become 0.88 and 0.6.
    const float scale = Object()->LocalScale().x;
    RewardFlight::ToPlayButton(*this, *RewardContainer, 1.1f * scale, 0.75f * scale).OnComplete([this] {
        RewardFlight::LandOnPlayButton();
        Destroy(Object());
        RewardClaimAnimation->OnAnimationFinished(true);
    });
}
