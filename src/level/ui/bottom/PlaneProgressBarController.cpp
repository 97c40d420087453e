#include "level/ui/bottom/PlaneProgressBarController.h"

#include "board/StateService.h"
#include "board/boosters/SpecialItemBoosterService.h"
#include "board/planes/PlaneMachineGeneratorService.h"
#include "device/AudioService.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"
#include "level/LevelExceptionService.h"

REGISTER_COMPONENT(PlaneProgressBarController);

void PlaneProgressBarController::Describe(Description<PlaneProgressBarController>& d) {
    FIELDS(_progressFillSpriteRenderer, _progressFillTipSpriteRenderer, _planeProgressBarAnimator,
           _progressFullParticle, _firstPlane, _secondPlane, _progressTarget);
}

void PlaneProgressBarController::OnCreate() {
    for (RendererBase* const renderer : Object()->GetComponentsBelow<RendererBase>(Inactive::Include))
        _renderers.emplace_back(renderer);
    _audioSourceFullAnimation = Object()->AddComponent<AudioSource>();
    _audioSourceElectricAnimation = Object()->AddComponent<AudioSource>();
    Reset();
}

void PlaneProgressBarController::Reset() {
    _isReadyToGeneratePlane = _waitingPlanePlacement = false;
    _progressBarSequence.Kill();
    _targetRatio = 0;
    _durationMultiplier = 0;
    SetProgressBarRatio(0);
    EndFullAnimation();
    _planeProgressBarAnimator->Play("Idle");
    _isFirstPlaneActive = true;
    _firstPlane->SetActive(true);
    _secondPlane->SetActive(false);
}

void PlaneProgressBarController::SetSortingLayerId(int layerId) {
    for (const Ref<RendererBase>& renderer : _renderers) renderer->SetLayerId(layerId);
}

// ---- filling ----

/// The tip rides on the upper edge of the bar, which is bent a little.
static float TipHeight(float r) {
    return 0.025f +
           r * (0.0200334f + r * (-0.840694f + r * (2.32578f + r * (-2.87405f + r * (2.05339f - r * 0.684463f)))));
}

void PlaneProgressBarController::SetProgressBarRatio(float ratio) {
    _ratio = ratio;
    _progressFillSpriteRenderer->SetSize({ratio * BarWidth, BarHeight});
    SceneObject* const tip = _progressFillTipSpriteRenderer->Object();
    tip->SetActive(ratio != 0);
    tip->SetLocalPosition(
        Vec3(_progressFillSpriteRenderer->Object()->LocalPosition().x + ratio * BarWidth + BarTipOffset,
             TipHeight(ratio), 0));
}

void PlaneProgressBarController::PlayProgressBarFillSequence() {
    if (!StateService::Instance().AcceptPmGeneratorScore || _waitingPlanePlacement) return;
    const PlaneMachineGeneratorService& generator = PlaneMachineGeneratorService::Instance();
    const float share = float(generator.CurrentScore) / float(generator.CurrentTarget), target = std::min(share, 1.0f);
    if (_targetRatio >= target) return;
    _targetRatio = target;

    // A large jump fills fast; within one fill it only gets faster.
    const float fastest = MaxMultiplier * float(LevelExceptionService::Instance().GetPlaneProgressFillMultiplier());
    const float multiplier = Lerp(MinMultiplier, fastest, std::clamp(share - _ratio, 0.0f, 1.0f));
    if (_durationMultiplier == 0 || _durationMultiplier > multiplier) _durationMultiplier = multiplier;

    const auto hold = _progressBarLock.HoldShared();
    _progressBarSequence.Kill();
    _progressBarSequence = Sequence(this);
    _progressBarSequence.Append(TweenValue(
                                    _ratio, target, (target - _ratio) * _durationMultiplier,
                                    [this](float ratio) { SetProgressBarRatio(ratio); }, this)
                                    .SetEase(Ease::Linear));
    const bool isFull = generator.CurrentScore >= generator.CurrentTarget,
               isDone = generator.CurrentScore <= generator.CurrentTarget;
    _progressBarSequence.OnComplete([this, isFull, isDone] {
        if (isFull) OnFull();
        if (isDone) _durationMultiplier = 0;
    });
    _progressBarSequence.OnKill([hold] { hold->Release(); });
}

void PlaneProgressBarController::PlayHitAnimation() {
    if (_planeProgressBarAnimator->GetBool("BarFull") || !_planeProgressBarAnimator->Current().Is("Idle")) return;
    _planeProgressBarAnimator->Play("Hit");
    GetActivePlane()->PlayHitAnimation();
}

// ---- full ----

void PlaneProgressBarController::OnFull() {
    _isReadyToGeneratePlane = _waitingPlanePlacement = true;
    SpecialItemBoosterService::Instance().IncomingGeneratedPlaneExists = true;
    PlaneMachineGeneratorService::Instance().InformBarFull();
    PlayFullAnimation();
}

void PlaneProgressBarController::PlayFullAnimation() {
    _planeProgressBarAnimator->SetBool("BarFull", true);
    _planeProgressBarAnimator->SetBool("FullLoop", true);
    _planeProgressBarAnimator->Play("Full");
    _progressFullParticle->Play();
    GetActivePlane()->PlayFullAnimation();
    StartFullAudio();
}

void PlaneProgressBarController::EndFullAnimation() {
    StopFullAudio();
    _planeProgressBarAnimator->SetBool("BarFull", false);
    _planeProgressBarAnimator->SetBool("FullLoop", false);
    _planeProgressBarAnimator->CrossFadeSeconds("Idle", 0.05f);
    _progressFullParticle->Stop();
    GetActivePlane()->EndFullAnimation();
}

void PlaneProgressBarController::StartFullAudio() {
    _audioRoutine = StartRoutine([this]() -> Routine {
        // Mostly the plane takes off at once. The sounds would then be cut off after a frame, with a click.
        co_await Seconds(0.05f);
        AudioService& audio = AudioService::Instance();
        audio.PlayExternal(_audioSourceFullAnimation.Get(), AudioTag::Gameplay_UI_PlaneMachine_Full_Start, true);
        audio.PlayExternal(_audioSourceElectricAnimation.Get(), AudioTag::Gameplay_UI_PlaneMachine_Full_Electric, true);
        co_await Seconds(AudioService::Instance().GetLength(AudioTag::Gameplay_UI_PlaneMachine_Full_Start));
        AudioService::Instance().PlayExternal(_audioSourceFullAnimation.Get(),
                                              AudioTag::Gameplay_UI_PlaneMachine_Full_Loop, true);
    });
}

void PlaneProgressBarController::StopFullAudio() {
    _audioRoutine.Kill();
    AudioService* const audio = AudioService::Find();
    if (!audio) return;
    audio->RemoveExternal(_audioSourceFullAnimation.Get());
    audio->RemoveExternal(_audioSourceElectricAnimation.Get());
}

// ---- its planes ----

void PlaneProgressBarController::InformPlaneGenerated(bool canFillNextBar) {
    const StateService* const state = StateService::Find();
    if (!canFillNextBar || (state && state->LevelWinFlowStarted)) EndFullAnimation();
    _progressBarSequence.Kill();
    _targetRatio = 0;
    SetProgressBarRatio(0);
    _isReadyToGeneratePlane = false;
}

void PlaneProgressBarController::InformPlanePlaced() {
    _waitingPlanePlacement = false;
    SpecialItemBoosterService::Instance().IncomingGeneratedPlaneExists = false;
}

void PlaneProgressBarController::PlayCreatePlaneAnimation() {
    _isFirstPlaneActive = !_isFirstPlaneActive;
    GetActivePlane()->SetActive(true);
    GetActivePlane()->PlayCreateAnimation();
}
