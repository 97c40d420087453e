#include "event_ui/duck_race/track/DuckRaceDuck.h"

#include "app/camera/CameraService.h"
#include "app/random/RandomService.h"
#include "device/AudioService.h"
#include "engine/animation/Animator.h"
#include "engine/audio/Audio.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/text/Text.h"
#include "event_ui/duck_race/dialogs/DuckRaceInfoDialog.h"

REGISTER_COMPONENT(DuckRaceDuck);
REGISTER_COMPONENT(DuckRaceSwimAudioController);

static constexpr float DuckIdleAnimStep = 0.1f, MoveDelayMax = 0.1f, StartDuration = 0.85f;
static constexpr float StepProgressTimeShort = 0.3f, StepProgressTimeLong = 0.125f;  // per step, by length of the move
static constexpr int MinStepDiffToCycle = 5, FinishStepOffset = 10;
static constexpr float DashLead = 0.25f, DashDistance = 2, DashDuration = 0.5f;

void DuckRaceDuck::Describe(Description<DuckRaceDuck>& d) {
    FIELDS(RelativeContainer, SpeedUpContainer, PlayerDuckBody, PlayerLevelIndicator, OpponentDuckBody,
           OpponentLevelIndicator);
    FIELDS(PlayerLevelText, OpponentLevelText, Animator, BubbleParticle, IdleParticle);
}

float DuckRaceDuck::GetDuckXPosition(int step, int maxStep) {
    struct Track {
        float min, max, end;
    };
    const CameraService& camera = CameraService::Instance();
    const float edge = camera.ScreenWidth / 2;
    const Track track = camera.Ratio == AspectRatio::Ratio3x4 ? Track{3.3325f - edge, edge - 1.355f, edge - 0.3215f}
                                                              : Track{-1.44f, 3.8f, 4.5f};
    return step == maxStep ? track.end : std::lerp(track.min, track.max, float(step) / float(maxStep));
}

void DuckRaceDuck::Initialize(DuckRaceInfoDialog& dialog, const DuckRaceProgress& progress, int maxStep,
                              int animationOrder) {
    _dialog = &dialog;
    _maxStep = maxStep;
    PlayerDuckBody->SetActive(progress.isPlayer);
    PlayerLevelIndicator->SetActive(progress.isPlayer);
    OpponentDuckBody->SetActive(!progress.isPlayer);
    OpponentLevelIndicator->SetActive(!progress.isPlayer);
    if (!_progressSequence.IsActive()) {
        _step = progress.currentStep;
        SetLevel(_step);
        RelativeContainer->SetLocalX(GetDuckXPosition(_step, maxStep));
    }
    Animator->PlayAt("Idle", DuckIdleAnimStep * float(animationOrder), 0);
    IdleParticle->Play();
}

void DuckRaceDuck::SetLevel(int step) {
    PlayerLevelText->SetText(std::to_string(step));
    OpponentLevelText->SetText(std::to_string(step));
}

void DuckRaceDuck::PlayRaceStartSequence(const Tween& nameEntry, float delay) {
    _progressSequence.Kill();
    _startHold = _dialog->AnimationLock.Hold();
    RelativeContainer->SetX(-CameraService::Instance().ScreenWidth / 2);
    _progressSequence = Sequence(this);
    _progressSequence.AppendInterval(delay)
        .AppendCallback([this] { BubbleParticle->Play(); })
        .Append(MoveXTo(RelativeContainer, GetDuckXPosition(0, _maxStep), StartDuration).SetEase(Ease::InOutQuad))
        .AppendCallback([this] { BubbleParticle->Stop(); })
        .Append(nameEntry)
        .OnKill([this] { _startHold.Release(); });
}

void DuckRaceDuck::ProgressTo(const DuckRaceProgress& newProgress, std::function<void()> onComplete) {
    const int target = newProgress.currentStep;
    if (target <= _step) return;
    const bool leavesTrack = newProgress.isPlayer && newProgress.IsOnPodium() && target >= _maxStep;
    StartRoutine(DoProgressTo(std::exchange(_step, target), target, leavesTrack ? target + FinishStepOffset : target,
                              std::move(onComplete)),
                 {.whileInactive = true});
}

Routine DuckRaceDuck::DoProgressTo(int previous, int logicalTarget, int visualTarget,
                                   std::function<void()> onComplete) {
    const auto hold = _dialog->AnimationLock.Hold();
    co_await Seconds(RandomService::Instance().Random(0.0f, MoveDelayMax));
    BubbleParticle->Play();
    Animator->PlayAt("DuckRushStart", 0);
    co_await NextFrame();

    const bool cycles = logicalTarget - previous > MinStepDiffToCycle;
    const float stepTime = cycles ? StepProgressTimeLong : StepProgressTimeShort;
    const float moveDuration = stepTime * float(visualTarget - previous);
    const Ref<DuckRaceSwimAudioController> sound = _dialog->SwimAudioController;
    _progressSequence.Kill(KillMode::Complete);
    sound->TryPlaySwimLoop();
    _progressSequence = Sequence(this);
    _progressSequence
        .Append(
            MoveXTo(RelativeContainer, GetDuckXPosition(visualTarget, _maxStep), moveDuration).SetEase(Ease::InOutQuad))
        .OnComplete(std::move(onComplete))
        .OnKill([sound] {
            if (sound) sound->TryStopSwimLoop();
        });
    const Tween counter = TweenValue(
        previous, logicalTarget, stepTime * float(logicalTarget - previous), [this](int step) { SetLevel(step); },
        this);
    if (visualTarget != logicalTarget) StartRoutine(DashPastFinish(), {.whileInactive = true});

    co_await UntilStatePlayed();
    if (cycles && moveDuration > 1) Animator->Play("DuckRushCycle");
    co_await counter;
    co_await UntilStatePlayed();
    Animator->CrossFadeSeconds("Idle", 0.15f);
    BubbleParticle->Stop();
}

Routine DuckRaceDuck::DashPastFinish() {
    const float line = GetDuckXPosition(_maxStep, _maxStep) - DashLead;
    co_await While(
        [this, line] { return _progressSequence.IsActive() && RelativeContainer->LocalPosition().x < line; });
    MoveXTo(SpeedUpContainer, DashDistance, DashDuration).SetEase(Ease::InSine);
}

Wait DuckRaceDuck::UntilStatePlayed() {
    return Until([this] { return Animator->Current().normalizedTime >= 1; });
}

// ---- the swim sound ----

void DuckRaceSwimAudioController::OnCreate() { _source = Object()->AddComponent<AudioSource>(); }

void DuckRaceSwimAudioController::TryPlaySwimLoop() {
    if (_swimmers++ == 0) AudioService::Instance().PlayExternal(_source.Get(), AudioTag::Duck_Race_Swim_Loop, true);
}

void DuckRaceSwimAudioController::TryStopSwimLoop() {
    if (--_swimmers == 0) Stop();
}

void DuckRaceSwimAudioController::SetSwimLoopMute(bool isMuted) { _source->SetMute(isMuted); }

void DuckRaceSwimAudioController::Stop() {
    if (AudioService* const audio = AudioService::Find(); audio && _source) audio->RemoveExternal(_source.Get());
}
