/*
 * Drops the display in from above the screen, optionally swaps its reward state, and lifts it out
 * again. Initialize must run first, since it records the resting position that the moves aim for.
 * Arrival and exit share one sequence: each kills the running one before it starts its own, so two
 * moves never compete for the container.
 */
#include "event_ui/directors_favor/DirectorsFavorEventDisplay.h"

#include "app/camera/CameraService.h"
#include "app/ui/widgets/CountdownLabel.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/particles/ParticleSystem.h"
#include "events/directors_favor/DirectorsFavorEventService.h"

REGISTER_COMPONENT(DirectorsFavorEventDisplay);

static constexpr float DisplaySize = 2.75f;

/// Returns the height at which the display is just above the screen.
static float GetScreenLimitY() {
    const CameraService& camera = CameraService::Instance();
    // Half the scaled size is added to the screen's top, 1.375 at camera scale 1, so a display
    // centred on its position is fully out of view.
    return camera.GetTopPosition(false) + camera.GetCameraScale() * DisplaySize / 2;
}

void DirectorsFavorEventDisplay::Describe(Description<DirectorsFavorEventDisplay>& d) {
    FIELDS(DisplayContainer, RemainingTimeText, RewardVisuals, RewardParticle, StateUpParticle);
}

void DirectorsFavorEventDisplay::Initialize() {
    // Read before PlayInSequence moves the container off the screen.
    _targetPosition = DisplayContainer->Position();
    UpdateRewardVisual(DirectorsFavorEventService::Instance().State());
    RemainingTimeText->Run([] { return DirectorsFavorEventService::Instance().RemainingTime(); },
                           [this] { PlayOutSequence(); });
}

// The state is an index into RewardVisuals. A negative one hides them all and leaves the particle
// unplayed.
void DirectorsFavorEventDisplay::UpdateRewardVisual(int state) {
    for (size_t i = 0; i < RewardVisuals.size(); ++i) RewardVisuals[i]->SetActive(int(i) == state);
    if (state >= 0) RewardParticle->Play();
}

void DirectorsFavorEventDisplay::PlayInSequence(float delay) {
    _sequence.Kill();
    _sequence = Sequence(this);
    _sequence.AppendInterval(delay);
    DisplayContainer->SetPosition(Vec3(_targetPosition.x, GetScreenLimitY(), 0));
    const float y = _targetPosition.y;
    _sequence.Append(MoveWorldYTo(DisplayContainer, y, 0.22f).SetEase(Ease::InQuad));
    // Two bounces, each up and down again: 0.35 high at 0.11 s per way, then 0.12 high at 0.08 s.
    // With the 0.22 s fall, the arrival takes 0.6 s after the delay.
    for (const auto& [height, duration] : {std::pair(0.35f, 0.11f), {0.12f, 0.08f}}) {
        _sequence.Append(MoveWorldYTo(DisplayContainer, y + height, duration).SetEase(Ease::OutQuad));
        _sequence.Append(MoveWorldYTo(DisplayContainer, y, duration).SetEase(Ease::InQuad));
    }
    AudioService::Instance().Play(AudioTag::Main_Celebration_StarThrow);
}

void DirectorsFavorEventDisplay::PlayInWithStateUpdateSequence(float playInDelay, float stateUpdateDelay) {
    PlayInSequence(playInDelay);
    const DirectorsFavorEventService& favor = DirectorsFavorEventService::Instance();
    const int before = favor.CachedStateBeforeLevelStart(), now = favor.State();
    if (before == now) return;

    // Initialize has already shown the new state, so the old one is put back for the arrival. The
    // particle is stopped afterwards because UpdateRewardVisual may have just started it.
    UpdateRewardVisual(before);
    RewardParticle->Stop(StopMode::StopAndClear);
    // These steps join the sequence that PlayInSequence has just built, so they follow the last
    // bounce. With a delay of 0.5 s the burst comes 0.5 s after landing and the new visual at 0.55
    // s.
    _sequence.AppendInterval(stateUpdateDelay);
    _sequence.AppendCallback([this] {
        StateUpParticle->Play();
        HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium);
        AudioService::Instance().Play(AudioTag::Directors_Favor_State_Up);
    });
    _sequence.AppendInterval(0.05f);
    _sequence.AppendCallback([this, now] { UpdateRewardVisual(now); });
}

void DirectorsFavorEventDisplay::PlayOutSequence() {
    // This also drops a state change that is still pending.
    _sequence.Kill();
    _sequence = Sequence(this);
    _sequence.Append(MoveWorldYTo(DisplayContainer, GetScreenLimitY(), 0.285f).SetEase(Ease::InBack));
    _sequence.OnComplete([this] { Destroy(Object()); });
    AudioService::Instance().Play(AudioTag::Main_Celebration_StarThrow);
}
