/*
 * Runs a one-shot particle effect as a single timed routine and removes its own object at the end.
 * `Initialize` places and scales the parts, then starts that routine, which plays the sounds, the
 * haptic tap and the particles in turn. The long form gathers sparks before the burst and may add
 * a flare with two fading backgrounds; the short form goes straight to the burst.
 */
#include "episodes/framework/AppearanceAnimation.h"

#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/particles/ParticleSystem.h"

REGISTER_COMPONENT(AppearanceAnimation);

static constexpr float FinalBackgroundAlpha = 0.2f;

void AppearanceAnimation::Describe(Description<AppearanceAnimation>& d) {
    FIELDS(_startParticle, _boomParticle, _flareParticle, _backgroundSprite1, _backgroundSprite2, _flare);
}

void AppearanceAnimation::OnCreate() {
    _backgroundSprite1->SetEnabled(false);
    _backgroundSprite2->SetEnabled(false);
}

/// Hiding the item ends the routine, and the effect would stay frozen below it.
void AppearanceAnimation::OnDisable() { Destroy(Object()); }

void AppearanceAnimation::Initialize(bool playAllParticles, const AppearanceOptions& options) {
    // On an inactive object the routine could not play through to its own `Destroy`, so the effect
    // is dropped at once.
    if (!Object()->IsActiveInHierarchy()) return Destroy(Object());
    // Exactly 0 skips the whole flare stage: the backgrounds then stay disabled, as `OnCreate`
    // left them.
    _flareDisabled = options.flareScale == 0;
    if (!_flareDisabled) {
        _flare->SetLocalPosition(options.flarePosition);
        _flare->SetLocalScale(options.flareScale);
    }
    _startParticle->Object()->SetLocalScale(options.particleScale);
    _boomParticle->Object()->SetLocalScale(options.particleScale);
    StartRoutine(PlayAnimation(playAllParticles));
}

Routine AppearanceAnimation::PlayAnimation(bool playAllParticles) {
    AudioService& audio = AudioService::Instance();
    if (playAllParticles) {
        _startParticle->Play();
        audio.Play(AudioTag::Episode_Default_CharacterReveal_Start);
        co_await Seconds(0.65f);
        audio.Play(AudioTag::Episode_Default_CharacterReveal);
    } else {
        audio.Play(AudioTag::Episode_Default_CharacterMovieCompleted);
    }
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium);
    _boomParticle->Play();
    co_await Seconds(0.1f);

    if (playAllParticles && !_flareDisabled) {
        _flareParticle->Play();
        for (SpriteRenderer* const background : {_backgroundSprite1.Get(), _backgroundSprite2.Get()}) {
            // Made transparent before being enabled, so that the fade starts from nothing instead
            // of flashing up.
            background->SetColor({1, 1, 1, 0});
            background->SetEnabled(true);
        }
        co_await FadeBackgrounds(FinalBackgroundAlpha, 0.5f);
        co_await Seconds(2);
        _flareParticle->Stop();
        co_await FadeBackgrounds(0, 2);
    } else {
        co_await Seconds(2);
    }
    // With the flare the routine lasts 0.65 + 0.1 + 0.5 + 2 + 2 + 1 = 6.25 s, in the short form
    // 0.1 + 2 + 1 = 3.1 s.
    co_await Seconds(1);
    Destroy(Object());
}

Tween AppearanceAnimation::FadeBackgrounds(float alpha, float duration) {
    // `Join` runs the second fade beside the first, so awaiting the pair takes `duration`, not
    // twice that.
    return Sequence(this)
        .Append(FadeTo(_backgroundSprite1, alpha, duration).SetEase(Ease::Linear))
        .Join(FadeTo(_backgroundSprite2, alpha, duration).SetEase(Ease::Linear));
}
