/*
 * Draws the state of the reflex service and keeps little of its own: the full height of the ball
 * and whether a streak is on. The service's values come in through the update methods, except the
 * length of the countdown, which the fill reads back from the service. Initialize must run first,
 * as the fill is measured against the height stored there. UpdateStreakView sets the streak flag
 * that decides how the next score is celebrated.
 */
#include "level/parties/reflex/TopPanelControllerReflexParty.h"

#include "app/camera/CameraService.h"
#include "device/AudioService.h"
#include "engine/animation/Animator.h"
#include "engine/render/SpriteRenderer.h"
#include "level/parties/reflex/LevelReflexPartyService.h"
#include "level/parties/reflex/ReflexPartyTintController.h"
#include "level/ui/top/RadialProgressController.h"

REGISTER_COMPONENT(TopPanelControllerReflexParty);

static constexpr float LifeLostParticleOffsetY = -0.075f;
static constexpr float FillParticleWidth = 1.65f, FillParticleTravel = 1.94f;

void TopPanelControllerReflexParty::Describe(Description<TopPanelControllerReflexParty>& d) {
    d.Base<AbstractTopPanelController>();
    FIELDS(Lives, ScoreBar, DiscoBall, DiscoBallHighlight, DiscoBallTintController, ScoreBarController);
    FIELDS(RelativeContainer, StreakText, StreakParticle, LifeLostParticle, CollectParticleTarget);
    FIELDS(DiscoBallAnimator, DiscoBallFillParticle, DiscoBallParticles1, DiscoBallParticles2);
}

void TopPanelControllerReflexParty::Initialize() {
    AbstractTopPanelController::Initialize();
    // Read once, because UpdateDiscoBallFill changes the size of this same sprite.
    _discoBallFullHeight = DiscoBall->Size().y;
    DiscoBallTintController->Initialize(*DiscoBall);
    ScoreBarController->Initialize(*ScoreBar, -120, 120);
    ScoreBarController->SetRatio(0);
    if (CameraService::Instance().Ratio == AspectRatio::Ratio9x16) RelativeContainer->SetLocalScale(0.85f);
}

void TopPanelControllerReflexParty::UpdateLives(int lives, bool playParticle) {
    for (size_t i = 0; i < Lives.size(); ++i) Lives[i]->Object()->SetActive(int(i) < lives);
    if (!playParticle) return;
    // Lives are counted from 1 and hearts from 0, so the number left is the index of the heart
    // just lost: with 2 left it is Lives[2], the third. With the particle, `lives` must be below
    // the number of hearts, or `at` throws.
    const Vec3 lost = Lives.at(size_t(lives))->Object()->LocalPosition();
    LifeLostParticle->Object()->SetLocalPosition(lost + Vec3(0, LifeLostParticleOffsetY, 0));
    LifeLostParticle->Play();
    AudioService::Instance().Play(AudioTag::Reflex_Heart_Break, AudioPlayMode::Frame);
}

// ---- the ball ----

void TopPanelControllerReflexParty::UpdateDiscoBallColor(MatchType matchType) {
    DiscoBallTintController->SetTint(matchType);
}

void TopPanelControllerReflexParty::UpdateDiscoBallFill(float countdown) {
    const float length = LevelReflexPartyService::Instance().CurrentCountdown;
    // A length of 0 would divide by zero, so the ball is shown empty. The clamp also covers a last
    // frame that goes below 0 seconds.
    const float ratio = length > 0 ? std::clamp(countdown / length, 0.0f, 1.0f) : 0;
    const float height = ratio * _discoBallFullHeight;
    DiscoBall->SetSize({DiscoBall->Size().x, height});
    // Moves the sprite down by half of the height it lost, so that its bottom edge stays in place.
    // At half height the centre drops by a quarter of the full height.
    DiscoBall->Object()->SetLocalPosition(Vec3(0, (height - _discoBallFullHeight) / 2, 0));

    // The particles lie on the surface of the fill, which is as wide as the ball at that height.
    // The chord is 1 at a ratio of 0.5, about 0.87 at 0.75 and 0 when full or empty. The clamped
    // ratio keeps the root from going negative.
    const float fromMiddle = ratio - 0.5f, chord = std::sqrt(1 - 4 * fromMiddle * fromMiddle);
    DiscoBallFillParticle->SetShapeScale({chord * FillParticleWidth, 1});
    // The surface travels from -0.97 when empty to 0.97 when full.
    DiscoBallFillParticle->Object()->SetLocalPosition(Vec3(0, fromMiddle * FillParticleTravel, 0));
}

void TopPanelControllerReflexParty::EnableDiscoBallFillParticle(bool enable) {
    if (enable)
        DiscoBallFillParticle->Play();
    else
        DiscoBallFillParticle->Stop();
}

// ---- the score ----

void TopPanelControllerReflexParty::UpdateScoreBar(float ratio) {
    ScoreBarController->SetRatioAnimated(ratio);
    // A score that is set back to 0 moves the bar without a celebration.
    if (ratio <= 0) return;
    PlayScoreBurst(_streakEnabled);
    if (_streakEnabled) AudioService::Instance().Play(AudioTag::Reflex_Streak, AudioPlayMode::Frame);
}

void TopPanelControllerReflexParty::PlayLevelWonParticle() {
    // A win gets the big burst with or without a streak.
    PlayScoreBurst(true);
    AudioService::Instance().Play(AudioTag::Gameplay_SpecialItem_Merge, AudioPlayMode::Frame);
}

void TopPanelControllerReflexParty::PlayScoreBurst(bool isDouble) {
    DiscoBallAnimator->PlayAt(isDouble ? "DiscoBall_x2" : "DiscoBall_x1", 0);
    for (const auto& particle : isDouble ? DiscoBallParticles2 : DiscoBallParticles1) particle->Play();
}

void TopPanelControllerReflexParty::UpdateStreakView(bool enable) {
    DiscoBallHighlight->Object()->SetActive(enable);
    // Ends the animation still running, or two of them would scale the badge at the same time.
    _streakSequence.Kill();
    _streakSequence = Sequence(this);
    const auto scale = [this](float to, float seconds, Ease ease) {
        _streakSequence.Append(ScaleTo(StreakText, to, seconds).SetEase(ease));
    };
    if (!enable) {
        StreakParticle->Stop();
        scale(0, 0.42f, Ease::InBack);
    } else if (_streakEnabled) {
        StreakText->SetLocalScale(1);
        scale(1.4f, 0.08f, Ease::OutSine);
        scale(0.8f, 0.12f, Ease::InSine);
        scale(1.1f, 0.14f, Ease::InSine);
        scale(1, 0.17f, Ease::InSine);
    } else {
        StreakParticle->Play();
        StreakText->SetLocalScale(0);
        scale(1, 0.85f, Ease::OutElastic);
    }
    // Set last, since the branches above need the old value to tell a new streak from a continued
    // one.
    _streakEnabled = enable;
}
