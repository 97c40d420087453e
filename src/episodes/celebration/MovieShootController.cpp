/*
 * Leads from the projector in a chest to the celebration. Initialize takes over the projector and
 * its glow and locks the home scene, PlayInSequence flies the projector in and asks for a tap
 * through the shared backdrop, and the tap runs the spin and then moves on to the next movie. One
 * flag records that the backdrop has to be given back, the other that the tap has been used.
 * OnDestroy releases the locks, and the backdrop if it is still taken.
 */
#include "episodes/celebration/MovieShootController.h"

#include "app/dialog/ModalBackdropService.h"
#include "app/ui/Sorting.h"
#include "app/ui/text/TeleTypeTextAnimation.h"
#include "device/HapticFeedbackService.h"
#include "engine/particles/ParticleSystem.h"
#include "episodes/HomeAccess.h"
#include "episodes/celebration/EpisodeCelebrationAudioService.h"
#include "episodes/framework/BaseEpisode.h"
#include "episodes/framework/EpisodeService.h"
#include "episodes/task_ui/EpisodeProgressPanel.h"
#include "episodes/tasks/StarTaskService.h"
#include "home/pages/MoviesPage.h"
#include "home/panels/StarPanel.h"

REGISTER_COMPONENT(MovieShootAnimator);
REGISTER_COMPONENT(MovieShootController);

static constexpr float FlyInDuration = 0.45f, SpinDuration = 106 / 60.0f, ZoomDuration = 52 / 60.0f;
static constexpr float GlowScale = 5.2f, GlowSpeedUp = 2.25f;
static constexpr int ProjectorOrder = 5;  // above the backdrop, and below a dialog that the back key may open

void MovieShootAnimator::Describe(Description<MovieShootAnimator>& d) { FIELD(_animator); }

void MovieShootController::Describe(Description<MovieShootController>& d) {
    FIELDS(_teleTypeTextAnimations, _actionText);
}

void MovieShootController::Initialize(MovieShootAnimator& movieShootAnimator, ParticleSystem& particle) {
    _movieShootAnimator = &movieShootAnimator;
    _particle = &particle;
    _actionText->SetAlpha(0);
    // As a child of this object, the projector is destroyed together with it.
    movieShootAnimator.Object()->SetParent(Object());
    particle.Play();
    MainSceneStateService& home = MainSceneStateService::Instance();
    // The UI lock is left out here because the tap still has to get through.
    // PlayMovieShootSequence takes it after the tap.
    _locks = LockHolds(home.EpisodeUnlockWithRewardAnimationLock, home.LogicLock, home.PageLock, home.EpisodeActionLock,
                       home.EpisodePageLock);
}

void MovieShootController::PlayInSequence() {
    EpisodeCelebrationAudioService& audio = EpisodeCelebrationAudioService::Instance();
    audio.StopMainSceneSong();
    audio.PlayShootTheMovieSound();

    SceneObject* const projector = _movieShootAnimator->Object();
    projector->GetComponent<SortingGroup>()->SetOrder(ProjectorOrder);
    Sequence flyIn(this);
    // The rise and the drop take 0.15 + 0.35 = 0.5 s, so the projector is still settling when the
    // bounce begins at 0.45 s.
    flyIn.Append(MoveYTo(projector, projector->LocalPosition().y + 1, 0.15f).SetEase(Ease::OutSine));
    flyIn.Append(MoveYTo(projector, 0.26f, 0.35f).SetEase(Ease::InSine));
    flyIn.Insert(0, MoveXTo(projector, 0, FlyInDuration).SetEase(Ease::InOutSine));
    flyIn.Insert(0, ScaleTo(_particle, GlowScale, FlyInDuration).SetEase(Ease::InOutSine));
    flyIn.Insert(0, ScaleTo(projector, 1.0f, FlyInDuration).SetEase(Ease::InOutSine));
    flyIn.Insert(0.25f, FadeTo(_actionText, 1, 0.35f));
    // The tap is asked for before the projector has landed, so PlayMovieShootSequence may start
    // while this sequence is still running.
    flyIn.InsertCallback(0.35f, [this] { AskForTap(); });
    // Capturing the reference `audio` by reference binds to the service itself, so the callback
    // stays valid after this method has returned.
    flyIn.InsertCallback(FlyInDuration, [&audio] {
        HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
        audio.PlayCelebrationSong();
    });
    flyIn.Insert(FlyInDuration, GetBounceSequence(projector, 1));
}

// With an initial scale of 1 the target shrinks to 0.945, overshoots to 1.02, dips to 0.9875 and
// settles at 1, in about 0.43 s altogether. The factors are relative, so another initial scale is
// kept at the end.
Sequence MovieShootController::GetBounceSequence(SceneObject* target, float initialScale) {
    Sequence bounce(target);
    bounce.Append(ScaleTo(target, 0.945f * initialScale, 1 / 15.0f).SetEase(Ease::OutSine));
    for (const auto [scale, duration] : {std::pair{1.02f, 2 / 15.0f}, {0.9875f, 2 / 15.0f}, {1.0f, 0.1f}})
        bounce.Append(ScaleTo(target, scale * initialScale, duration).SetEase(Ease::InOutSine));
    return bounce;
}

void MovieShootController::AskForTap() {
    for (const auto& text : _teleTypeTextAnimations) StartRoutine(text->Animate());
    ModalBackdropService& backdrop = ModalBackdropService::Instance();
    backdrop.SetSorting(SortingLayerUtils::DialogLayerId, 0);
    backdrop.FadeIn();
    // The backdrop is shared and can outlive this object, so the action is tied to the object's
    // life.
    backdrop.AssignOnClickAction(WhileAlive([this] { OnClick(); }));
    backdrop.Lock(true);
    // From here on ReleaseBackdrop has something to undo, and IsWaitingForTap is true until the
    // tap.
    _isBackdropTaken = true;
}

void MovieShootController::OnClick() {
    // A second tap finds the flag already set and does nothing.
    if (!std::exchange(_movieShootSequencePlaying, true)) StartRoutine(PlayMovieShootSequence());
}

Routine MovieShootController::PlayMovieShootSequence() {
    const LockHold input = Home::UILock().Hold();
    _actionText->Object()->SetActive(false);
    for (const auto& text : _teleTypeTextAnimations) text->Object()->SetActive(false);
    // The main glow runs at 2.25 * 2.25, about 5.06 times its speed, and the systems below it at
    // 2.25 times.
    for (ParticleSystem* const glow : _particle->Object()->GetComponentsBelow<ParticleSystem>())
        glow->SetSimulationSpeed(glow == _particle.Get() ? GlowSpeedUp * GlowSpeedUp : GlowSpeedUp);
    _particle->Stop();
    EpisodeCelebrationAudioService::Instance().PlayProjectorSounds();
    _movieShootAnimator->PlaySpinAnimation();
    // 106 / 60 + 52 / 60 is about 2.63 s. The routine does not ask the animator when it is done,
    // so these constants must keep step with the animation.
    co_await Seconds(SpinDuration + ZoomDuration);

    ReleaseBackdrop();
    MoveToNextMovie();
    // The locks of this object stay held for this second too, until OnDestroy.
    co_await Seconds(1);
    Destroy(Object());
}

void MovieShootController::MoveToNextMovie() {
    StarTaskService& tasks = StarTaskService::Instance();
    // The celebration needs the id of the finished episode, so it is read before the state is
    // initialized again.
    EpisodeService::Instance().PlayCelebrationAnimation(tasks.CurrentEpisodeId);
    tasks.InitializeCurrentState(true);
    // An episode that was loaded ahead was not the current one then, and so has no buttons yet.
    if (BaseEpisode* const next = EpisodeService::ActiveBaseEpisode()) next->InitializeButtons(false);
    Home::GetMoviesPage().UpdateMovieEntries();
    Home::GetStarPanel().UpdateTaskNotificationBadge();
    Home::GetProgressPanel().LoadProgressData();
}

void MovieShootController::ReleaseBackdrop() {
    // The service may already be gone when the scene closes, so it is looked up with Find. The
    // exchange lets the release after the spin and the one in OnDestroy follow each other without
    // undoing anything twice.
    ModalBackdropService* const backdrop = ModalBackdropService::Find();
    if (!std::exchange(_isBackdropTaken, false) || !backdrop) return;
    backdrop->Lock(false);
    backdrop->AssignOnClickAction({});
    backdrop->FadeOut();
}

void MovieShootController::OnDestroy() {
    _locks.Release();
    ReleaseBackdrop();
}
