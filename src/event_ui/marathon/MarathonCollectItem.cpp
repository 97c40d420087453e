/*
 * Shows the progress gained in the marathon and sends it as cubes into the icon on the bar.
 * AppearAndCollect is the timeline: the amount appears, is multiplied if needed, fades out, and
 * CollectCubes takes over. That starts one Fly routine per cube and waits until _flyingCubes,
 * lowered by each arrival, is back at zero.
 */
#include "event_ui/marathon/MarathonCollectItem.h"

#include "app/curves/TimeBasedBezierCurve.h"
#include "app/resources/CreateFromTemplate.h"
#include "app/ui/widgets/NumberLabel.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/util/Random.h"

REGISTER_COMPONENT(MarathonCollectItemIcon);
REGISTER_COMPONENT(MarathonRotatingCube);
REGISTER_COMPONENT(MarathonCollectItem);

// The waits below are written in sixtieths of a second: 10 and 23 of them make 0.55 s before the
// multiplier or the fade-out.
static constexpr double Frame = 1 / 60.0;
static constexpr int CubeCount = 5;

static void PlayFeedback(int haptic, AudioTag sound) {
    HapticFeedbackService::Instance().PlayHapticFeedback(haptic);
    AudioService::Instance().Play(sound);
}

void MarathonCollectItemIcon::Describe(Description<MarathonCollectItemIcon>& d) { FIELDS(Animator, HitParticle); }

void MarathonCollectItemIcon::PlayHitAnimation() {
    // Played from time 0, so the clip restarts for each cube, as they land only 0.08 s apart.
    Animator->PlayAt("hit", 0);
    HitParticle->Play();
    PlayFeedback(HapticFeedbackType::Light, AudioTag::Marathon_Cube_Progress_Bar_Hit);
}

// ---- one cube ----

void MarathonRotatingCube::Describe(Description<MarathonRotatingCube>& d) { FIELDS(Sprite, Animator, TrailParticle); }

Routine MarathonRotatingCube::Fly(int index, Vec3 targetPosition, std::function<void()> onCollect) {
    Sprite->ShiftOrder(-index);
    Animator->PlayAt("cube_rotate", 0.1f * float(index));
    // The cubes set off together but land one after another: index 0 takes 0.8 s and index 4 takes
    // 1.12 s.
    const float duration = 0.8f + 0.08f * float(index);
    ScaleTo(Object(), 1, duration).SetEase(Ease::InSine);
    if (index > 0) {
        Sprite->SetAlpha(0);
        FadeTo(Sprite, 1, 0.2f);
    }
    AudioService::Instance().Play(AudioTag::Marathon_Cube_Raise_Shimmer);

    // Odd cubes bend to one side and even ones to the other, more widely as the index grows. Index
    // 3 gives a horizontal bend from -2 to -1.1, index 4 one from -3.2 to -2, and index 0 has no
    // random part.
    const float spread = float(index % 2 == 1 ? index : -index);
    const Vec3 bend(Random::Number(0, 0.3f) * spread - 2, Random::Number(0, 0.3f) * spread - 3, 0);
    co_await TimeBasedBezierCurveExtensions::MoveToCurve(Object(), Object()->Position() + bend, targetPosition,
                                                         duration, EaseFunctions::Sinusoidal::In);
    onCollect();
    // Only the sprite vanishes on arrival. The object lives on for 0.5 s so that the trail can run
    // out.
    Sprite->SetEnabled(false);
    TrailParticle->Stop();
    Destroy(Object(), 0.5f);
}

// ---- the amount ----

void MarathonCollectItem::Describe(Description<MarathonCollectItem>& d) {
    FIELDS(IconSprite, AmountText, Animator, AppearParticle, MultiplyParticle);
}

Routine MarathonCollectItem::AppearAndCollect(int gainedProgress, int scoreMultiplier,
                                              Ref<MarathonCollectItemIcon> target) {
    // The total already contains the multiplier, so it is divided out first: 80 with a multiplier
    // of 2 shows 40 and later counts up to 80. The multiplier must not be 0.
    AmountText->Set(gainedProgress / scoreMultiplier);
    Animator->Play("Appear");
    AppearParticle->Play();
    co_await Seconds(10 * Frame);
    PlayFeedback(HapticFeedbackType::Medium, AudioTag::Marathon_Center_Cube_Appear);
    co_await Seconds(23 * Frame);

    if (scoreMultiplier > 1) {
        Animator->Play("Multiply");
        AudioService::Instance().Play(AudioTag::Marathon_Double_Cube_Multiplier);
        co_await Seconds(37 * Frame);
        PlayScoreMultiply(gainedProgress);
        // These 0.75 s cover the 0.52 s count but not the whole elastic return to normal size,
        // which goes on into the fade-out.
        co_await Seconds(45 * Frame);
    }
    PlayScoreFadeOut();
    Animator->SetEnabled(false);
    co_await CollectCubes(target);
}

void MarathonCollectItem::PlayScoreMultiply(int gainedProgress) {
    constexpr float countDuration = 0.52f;
    MultiplyParticle->Play();
    PlayFeedback(HapticFeedbackType::Medium, AudioTag::Marathon_Double_Cube_Counter);
    Sequence count(this);
    count.Append(AmountText->CountTo(gainedProgress, countDuration));
    count.Join(ScaleTo(AmountText, 1.5f, countDuration));
    count.Append(ScaleTo(AmountText, 1, 0.75f).SetEase(Ease::OutElastic));
}

void MarathonCollectItem::PlayScoreFadeOut() {
    Sequence fadeOut(this);
    fadeOut.Append(MoveBy(AmountText, {0, 1.5f}, 0.6f).SetEase(Ease::InQuad));
    // The fade starts during the rise and ends at 0.65 s, just after the movement stops at 0.6 s.
    fadeOut.Insert(0.35f, FadeTo(AmountText->Object(), 0, 0.3f));
}

Routine MarathonCollectItem::CollectCubes(Ref<MarathonCollectItemIcon> target) {
    IconSprite->SetEnabled(false);
    _flyingCubes = CubeCount;
    // The cubes are siblings of this object, not children, and can outlive it. The guard keeps a
    // late arrival from touching a destroyed counter.
    const auto onCollect = WhileAlive([this, target] {
        target->PlayHitAnimation();
        --_flyingCubes;
    });
    for (int i = 0; i < CubeCount; ++i) {
        auto& cube = CreateFromTemplate<MarathonRotatingCube>(MarathonRotatingCube::TemplatePath, Object()->Parent());
        cube.StartRoutine(cube.Fly(i, target->Object()->Position(), onCollect));
    }
    co_await While([this] { return _flyingCubes > 0; });
}
