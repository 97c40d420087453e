/*
 * Leads one reward through its presentation and acts as the host that the reward's view talks to.
 * Initialize stores the options and starts the claim on the stage, Show creates the view, and
 * PlayEntrance raises it and then enables the tap. The tap starts the view's own collecting,
 * during which the view calls back for the fades and at last for OnAnimationFinished, which ends
 * the claim and closes the dialog. Initialize must come before Show, which uses the stored reward
 * and template.
 */
#include "home/rewards/claim/ClaimDialog.h"

#include "app/camera/CameraService.h"
#include "app/curves/TimeBasedBezierCurve.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/particles/ParticleSystem.h"
#include "home/rewards/claim/ClaimStage.h"

REGISTER_COMPONENT(ClaimDialog);

static constexpr float BackdropAlpha = 0.9f, BackdropFadeOutDelay = 0.35f, BackdropFadeOutDuration = 0.35f;
static constexpr float RestScale = 2.656f, GlowScale = 1.25f;
static constexpr float RiseDuration = 5 / 12.0f, SettleDuration = 1 / 6.0f;

void ClaimDialog::Describe(Description<ClaimDialog>& d) {
    d.Base<DialogBase>();
    FIELD(Stage);
}

void ClaimDialog::Initialize(std::shared_ptr<RewardData> reward, ClaimOptions options) {
    _reward = std::move(reward);
    _options = std::move(options);
    if (!_options.view) _options.view = RewardBase::GetRewardTemplate(_reward->RewardType);
    Stage->SetText(_options.title, _options.action, _options.info);
    // Looks the view up at the tap, since it does not exist yet. Begin leaves the tap disabled
    // until the entrance is over.
    Stage->Begin([this] { _view->StartCollectToSourceAnimation(*this); });
}

void ClaimDialog::Show(ShowOptions options) {
    options.modalAlpha = BackdropAlpha;
    DialogBase::Show(options);  // settles the sorting order that the view takes

    _view = Instantiate(_options.view, Stage->RewardScaleContainer.Get());
    _view->Initialize(_reward, *this);
    _view->SortLikeHost();
    _view->GlowParticle->Object()->SetLocalScale(GlowScale);
    Stage->HoldMusic();
    // Start place and scale are set before the entrance starts, as Rise takes its path from where
    // the container stands.
    Stage->RewardContainer->SetPosition(_options.from + Vec3(0, 0.12f, 0));
    Stage->RewardScaleContainer->SetLocalScale(_options.startScale);
    StartRoutine(PlayEntrance(), {.whileInactive = true});
}

Routine ClaimDialog::PlayEntrance() {
    Stage->PlayBackgroundFadeIn();
    // The sound ends with a knock, for the moment in which the reward arrives.
    const auto playRise = [] { AudioService::Instance().Play(AudioTag::Selectable_Card_Reward_Reveal_Rise); };
    // Both ways start the sound 5/12 s before the arrival: the straight rise lasts 5/12 s, the
    // swing 5/12 + 1/6 = 7/12 s, hence the delay of 1/6 s.
    if (_options.swing)
        DelayedCall(SettleDuration, playRise, this);
    else
        playRise();
    co_await Rise();

    OnRewardArrived();
    _view->PlayHitActions();
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium);
    Stage->PlayRewardHitToTarget();
    Stage->AnimateText();
    co_await Seconds(SettleDuration);
    AudioService::Instance().Play(AudioTag::Selectable_Card_Reward_Reveal_Hit);
    co_await Seconds(0.05);
    // Comes about 0.22 s after the arrival, but the stage lets taps through only when its text is
    // readable as well.
    Stage->SetTapEnabled(true);
}

Routine ClaimDialog::Rise() {
    const Ref<SceneObject> container = Stage->RewardContainer, scaled = Stage->RewardScaleContainer;
    // A height of -0.05 on a screen 20 units high rests the reward 1 unit below the middle.
    const Vec3 rest(0, _options.restHeight * CameraService::Instance().ScreenHeight, 0);
    Sequence rise(this);
    if (_options.swing) {
        // Grows to 1.05 * 2.656 = 2.789 and settles back to 2.656. The curve is given the same
        // total duration, so awaiting it alone covers both.
        rise.Append(ScaleTo(scaled, 1.05f * RestScale, RiseDuration).SetEase(Ease::InOutSine));
        rise.Append(ScaleTo(scaled, RestScale, SettleDuration).SetEase(Ease::InSine));
        // The control point 3 units below the start makes the dip.
        co_await TimeBasedBezierCurveExtensions::MoveToCurve(container, container->Position() - Vec3(0, 3, 0), rest,
                                                             rise.Duration(), EaseFunctions::Sinusoidal::In);
    } else {
        rise.Append(MoveWorldTo(container, rest, RiseDuration).SetEase(Ease::InCubic));
        rise.Join(ScaleTo(scaled, RestScale, RiseDuration).SetEase(Ease::InCubic));
        co_await rise;
    }
}

Sorting ClaimDialog::GetSortingOffset() const {
    return {SortingLayerUtils::DialogLayerId, GetSortingOrderDiff(DialogSortingOrder)};
}

void ClaimDialog::PlayFadeOutText() { Stage->PlayFadeOutText(); }
// The backdrop starts to fade 0.35 s after the call and is gone at 0.7 s.
void ClaimDialog::PlayFadeOutAnimation() { Stage->FadeOutWithBackdrop(BackdropFadeOutDelay, BackdropFadeOutDuration); }

void ClaimDialog::OnAnimationFinished(bool) {
    // The stage gives its locks back before the dialog closes, and the callback comes last, so
    // what it opens does not meet this claim's locks.
    Stage->End();
    DefaultCloseButtonAction();
    if (_options.onComplete) _options.onComplete();
}
