/*
 * Moves the home page between episodes and sets, and runs what follows a task: its map action, the
 * step to the next set and the change of episode. StarTaskService says which episode and set are
 * due, EpisodeLoaderService supplies the episode object, and that object does the showing. ShowSet
 * is where the start-up state, FadeToSet and the episode change meet. TriggerAction and
 * ShowNextSetCharacter hand their locks to a callback that releases them, so those callbacks have
 * to run for the home scene to react again.
 */
#include "episodes/framework/EpisodeService.h"

#include "app/resources/CreateFromTemplate.h"
#include "episodes/HomeAccess.h"
#include "episodes/celebration/EpisodeCelebrationAnimation.h"
#include "episodes/framework/BaseEpisode.h"
#include "episodes/framework/EpisodeLoaderService.h"
#include "episodes/task_ui/StarTaskButtonService.h"
#include "episodes/tasks/StarTaskDataService.h"
#include "episodes/tasks/StarTaskService.h"
#include "home/MainSceneCurtain.h"
#include "home/MainSceneUI.h"
#include "home/pages/EpisodesPage.h"
#include "home/pages/MoviesPage.h"
#include "home/pages/Pages.h"

void EpisodeService::Destroy() { ModalBackdrop.Destroy(); }

// ---- episodes and sets ----

bool EpisodeService::IsEpisodeExist(int episodeId) {
    return episodeId >= 1 && episodeId <= StarTaskDataService::MaxEpisodeNumber;
}

BaseEpisode* EpisodeService::ActiveBaseEpisode() {
    return EpisodeLoaderService::Instance().GetEpisode(StarTaskService::StoredEpisodeId());
}

// Falls back to a fixed text when the loader returns no episode, so callers needn't check for
// null.
std::string EpisodeService::GetEpisodeName(int episodeId) {
    const BaseEpisode* const episode = EpisodeLoaderService::Instance().GetEpisode(episodeId);
    return episode ? episode->GetEpisodeName() : "New Movie!";
}

void EpisodeService::InitializeEpisode(int id, BaseEpisode& episode) {
    episode.Initialize(id, MainSceneUI::Instance().Pages->EpisodesPage->PageWidth, EpisodeShowReason::PlayEpisode);
    episode.Object()->SetLocalPosition(Vec3());
}

void EpisodeService::InitializeCurrentState() {
    const StarTaskService& tasks = StarTaskService::Instance();
    // If the next movie is already open, its episode is created ahead but not shown. The set shown
    // below still belongs to ShownEpisodeId.
    if (tasks.CanMoveToNextMovie())
        if (BaseEpisode* const next = EpisodeLoaderService::Instance().CreateEpisode(tasks.ShownEpisodeId + 1))
            next->Show(false);
    ShowSetContainsCurrentTask(false);
    Home::GetMoviesPage().InitializeCurrentState();
}

float EpisodeService::ShowSetContainsCurrentTask(bool animated) {
    const StarTaskService& tasks = StarTaskService::Instance();
    const StarActionData* const done = tasks.GetCurrentDoneAction();
    // A done action of set 1 gives set 1, or set 2 if it leads on to the next set. With no done
    // action the episode starts at set 1.
    return ShowSet(tasks.ShownEpisodeId, done ? done->SetNo + done->LeadsToNextSet() : 1, animated);
}

float EpisodeService::ShowSet(int episodeNo, int setNo, bool animated) {
    BaseEpisode* const episode = EpisodeLoaderService::Instance().CreateEpisode(episodeNo);
    // Without an episode the result is 0, so a caller that waits for the returned seconds goes on
    // at once.
    if (!episode) return 0;
    episode->Show(true);
    if (animated) return episode->ShowSetWithFade(setNo);
    episode->ShowSet(setNo);
    return 0;
}

// ---- map actions ----

void EpisodeService::ActivateTask(const StarActionData& task, bool delayBeforeTask, std::function<void()> onComplete) {
    // The task is captured by reference, so it must stay alive until the wait of up to 0.6 s is
    // over.
    Scope()->CreateTask([&task, delayBeforeTask, onComplete = std::move(onComplete)]() -> Routine {
        LockHold input = Home::UILock().Hold();
        co_await Seconds(delayBeforeTask ? 0.6f : 0.1f);
        // TriggerAction takes its own hold, which lasts until the action ends. There is no wait
        // between this release and that hold, so no frame passes with the input open.
        input.Release();
        TriggerAction(task.EpisodeId, task.ActionId, onComplete);
    });
}

void EpisodeService::TriggerAction(int episodeId, int actionId, std::function<void()> onComplete) {
    // The hold is shared so that the callback can be copied, with all copies releasing the same
    // hold. It is released before onComplete, which may therefore take locks of its own.
    const auto finish = [input = Home::UILock().HoldShared(), onComplete = std::move(onComplete)] {
        input->Release();
        if (onComplete) onComplete();
    };
    // Without a loaded episode there is nothing to play, but finish still has to run to free the
    // input and tell the caller.
    if (BaseEpisode* const episode = EpisodeLoaderService::Instance().GetEpisode(episodeId))
        episode->TriggerMapAction(actionId, finish);
    else
        finish();
}

float EpisodeService::PlayAppearanceAnimation(SceneObject* parent, const AppearanceOptions& options,
                                              bool shortVersion) {
    // A reference to the member, so the template loaded below is kept, and later calls for the
    // same version skip the loading.
    Template<AppearanceAnimation>& effect =
        shortVersion ? _celebrationAppearanceAnimationTemplate : _appearanceAnimationTemplate;
    if (!effect)
        effect = ResourcesService::Instance().GetTemplate<AppearanceAnimation>(
            shortVersion ? "Episodes/CelebrationAppearanceAnimation" : "Episodes/AppearanceAnimation");
    Instantiate(effect, parent)->Initialize(!shortVersion, options);
    return shortVersion ? 0.2f : 0.75f;
}

// ---- the next set ----

void EpisodeService::ShowNextSetCharacter(const StarActionData& task) {
    // The lookup takes the action number less one, so action 3 is passed as 2. The resulting index
    // is also one below the set number: the callback below passes setIndex + 1 to the buttons.
    const int setIndex = StarTaskService::GetSetIndex(task.EpisodeId, task.ActionId - 1);
    MainSceneStateService& home = MainSceneStateService::Instance();
    const auto locks =
        std::make_shared<LockHolds>(home.EpisodeUnlockWithRewardAnimationLock, home.LogicLock, home.PageLock);
    ModalBackdrop.PlayFade(0.65f, 0.25f);
    Home::GetPanels().PlayNextSetCharacterFlow(
        setIndex, StarTaskDataService::GetSetInfoText(task.EpisodeId - 1, setIndex), [setIndex, locks] {
            // The episode is looked up when the flow calls back, not captured before it, so a
            // pointer from before the flow is never used. The locks go last, after the buttons
            // have been told to change.
            if (BaseEpisode* const episode = ActiveBaseEpisode()) episode->OnNextSetShown();
            StarTaskButtonService::Instance().UpdateButtons(setIndex + 1, 0, 0.2f);
            locks->Release();
        });
}

void EpisodeService::FadeToSet(std::function<void()> onNextSetShown) {
    Scope()->CreateTask([onNextSetShown = std::move(onNextSetShown)]() -> Routine {
        // Not released by hand: the hold lives as long as the routine, so onNextSetShown still
        // runs with the input locked.
        const LockHold input = Home::UILock().Hold();
        co_await Seconds(ShowSetContainsCurrentTask(true));
        if (onNextSetShown) onNextSetShown();
    });
}

// ---- the next episode ----

void EpisodeService::PlayCelebrationAnimation(int id) {
    CreateFromTemplate<EpisodeCelebrationAnimation>(EpisodeCelebrationAnimation::TemplatePath, Scope()->ScopeObject())
        .Initialize(id);
}

// Turns the callback of the final map action into something a routine can wait for. If the episode
// isn't loaded, it ends at once.
Routine EpisodeService::PlayFinalMapAction(int id) {
    BaseEpisode* const episode = EpisodeLoaderService::Instance().GetEpisode(id);
    if (!episode) co_return;
    Signal ended;
    episode->TriggerFinalMapAction(0.5f, [ended]() mutable { ended.Set(); });
    co_await ended;
}

Routine EpisodeService::PlayEpisodeChangeTask(int episodeId) {
    const int next = episodeId + 1;
    MainSceneCurtain& curtain = *MainSceneUI::Instance().MainSceneCurtain;
    curtain.SetMovieData(next);
    co_await curtain.PlayCloseRoutine(true);

    EpisodeLoaderService& loader = EpisodeLoaderService::Instance();
    // The curtain must be closed by now, as the old episode disappears here and the next one
    // appears without a fade. Assets are released only after the deletion, when the old episode no
    // longer uses them, and the curtain opens once the user has responded.
    loader.DeleteEpisode(episodeId);
    loader.UpdateEpisode(next);
    ShowSet(next, 1, false);
    co_await EpisodeLoaderService::ReleaseUnusedAssets();
    co_await curtain.WaitForUserInput();
    co_await curtain.PlayOpenRoutine(true);
}
