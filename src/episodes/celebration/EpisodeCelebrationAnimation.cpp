/*
 * Runs the end of an episode as one routine: it takes the locks, hides the interface, shows
 * confetti, vignette and viewfinder over the final map action, fades them out, and changes to the
 * following episode if there is one. BeginCelebrationAnimation has to run before
 * ConcludeCelebrationAnimation, since it creates the vignette that the latter fades out. The music
 * is steered from here but runs in its own service.
 */
#include "episodes/celebration/EpisodeCelebrationAnimation.h"

#include "app/camera/CameraService.h"
#include "app/resources/CreateFromTemplate.h"
#include "app/ui/effects/VignetteEffectBase.h"
#include "engine/particles/ParticleSystem.h"
#include "episodes/HomeAccess.h"
#include "episodes/celebration/EpisodeCelebrationAudioService.h"
#include "episodes/framework/EpisodeService.h"
#include "episodes/task_ui/StarTaskButtonService.h"

REGISTER_COMPONENT(CelebrationRecordingAnimator);
REGISTER_COMPONENT(EpisodeCelebrationAnimation);

static constexpr Sorting VignetteSorting{SortingLayerUtils::DialogLayerId, 500};
static constexpr float VignetteOpacity = 200 / 255.0f, WideConfettiScale = 1.7f, ViewfinderMargin = 0.4f;

void CelebrationRecordingAnimator::Describe(Description<CelebrationRecordingAnimator>& d) {
    FIELDS(_animator, _frame, _upperLeft, _upperRight);
}

void CelebrationRecordingAnimator::Initialize() {
    const CameraService& camera = CameraService::Instance();
    // With a top of 5, a bottom of -4 and a width of 6, the edges are 4.6, -3.6 and 2.6. The frame
    // then measures 5.2 by 8.2 and is centred at y = 0.5, as the usable area need not be
    // symmetric.
    const float top = camera.GetTopPosition(true) - ViewfinderMargin,
                bottom = camera.GetBottomPosition(true) + ViewfinderMargin,
                right = camera.ScreenWidth / 2 - ViewfinderMargin;
    _frame->SetSize({2 * right, top - bottom});
    _frame->Object()->SetLocalY((top + bottom) / 2);
    _upperLeft->SetLocalPosition(Vec2(-right, top));
    _upperRight->SetLocalPosition(Vec2(right, top));
}

void CelebrationRecordingAnimator::FadeOut() {
    // The animator is switched off first, because it could otherwise write over the alpha values
    // that the fades set.
    _animator->SetEnabled(false);
    for (SpriteRenderer* const sprite : Object()->GetComponentsBelow<SpriteRenderer>())
        FadeTo(sprite, 0, VignetteEffectBase::FadeDuration);
}

// ---- the celebration ----

void EpisodeCelebrationAnimation::Describe(Description<EpisodeCelebrationAnimation>& d) {
    FIELDS(_confetti, _celebrationRecordingAnimator);
}

Routine EpisodeCelebrationAnimation::Celebrate(int id) {
    MainSceneStateService& home = MainSceneStateService::Instance();
    // Held across each wait below, until the interface has had a second to come back.
    LockHolds locks(home.EpisodeUnlockWithRewardAnimationLock, home.LogicLock, home.PageLock, home.EpisodeActionLock,
                    home.EpisodePageLock, Home::UILock());
    Panels& panels = Home::GetPanels();
    panels.HideUI();
    panels.HideBottomPanel();
    BeginCelebrationAnimation();
    co_await EpisodeService::PlayFinalMapAction(id);
    ConcludeCelebrationAnimation();
    // After the last episode there is no id + 1, so the change is skipped and the interface simply
    // returns.
    if (EpisodeService::IsEpisodeExist(id + 1)) co_await EpisodeService::PlayEpisodeChangeTask(id);

    panels.PlayShowUIAnimation(false);
    panels.PlayShowBottomPanelAnimation();
    StarTaskButtonService::Instance().UpdateButtons(0, 0, 0.2f);
    co_await Seconds(1);
    locks.Release();
    Destroy(Object());
}

void EpisodeCelebrationAnimation::BeginCelebrationAnimation() {
    const CameraService& camera = CameraService::Instance();
    _confetti->Object()->SetPosition(Vec2(0, camera.GetTopPosition(false)));
    if (camera.Ratio == AspectRatio::Ratio3x4)
        for (ParticleSystem* const confetti : _confetti->Object()->GetComponentsBelow<ParticleSystem>())
            confetti->SetShapeScale({WideConfettiScale, 1});
    _confetti->Play();
    EpisodeCelebrationAudioService::Instance().PlayFinalTriggerEffects();

    // The vignette hangs below the scene's scope object and not below this one, so destroying the
    // celebration does not take it along.
    _vignetteEffect = &CreateFromTemplate<VignetteEffectBase>("UI/DidaRuvu/FilmVignette",
                                                              ScopeManager::MainSceneScope()->ScopeObject());
    _vignetteEffect->Initialize(VignetteSorting, VignetteOpacity, false);
    _vignetteEffect->PlayFadeIn();
    _celebrationRecordingAnimator->Initialize();
}

void EpisodeCelebrationAnimation::ConcludeCelebrationAnimation() {
    // This just clears a flag. The song's routine plays its ending in its own time, so the music
    // can outlast the fades below.
    EpisodeCelebrationAudioService::Instance().ConcludeCelebrationSong();
    _confetti->Stop();
    _celebrationRecordingAnimator->FadeOut();
    _vignetteEffect->PlayFadeOut(true);
}
