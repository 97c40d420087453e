/*
 * Holds what episodes share whatever the layout of their sets: setup, guarded reveals and the
 * change of set through black. `Initialize` clears the sets, then either shows the first one for a
 * replay or adds the task buttons and restores the done tasks. The two trigger methods note which
 * kind of show is running and hand the derived class's routine to `StartGuarded` along with the
 * callback.
 */
#include "episodes/framework/BaseEpisode.h"

#include "app/log/LogManager.h"
#include "engine/render/Camera.h"
#include "episodes/framework/EpisodeData.h"
#include "episodes/framework/EpisodeService.h"
#include "episodes/task_ui/StarTaskButtonService.h"
#include "episodes/tasks/StarTaskActionStateService.h"
#include "home/pages/EpisodesPage.h"

static constexpr float ArtHeight = 20.48f;  // of a backdrop, which fills the height of the screen
static constexpr float SetFadeDuration = 0.25f;

void BaseEpisode::Initialize(int episodeNo, float pageWidth, EpisodeShowReason reason) {
    EpisodeNo = episodeNo;
    Reason = reason;
    // Scales the art so that its width at full height, the aspect ratio times 20.48 units, becomes
    // `pageWidth`; if the two are equal, the scale is 1.
    Object()->SetLocalScale(pageWidth / (EpisodesPage::EpisodeScreenAspectRatio * ArtHeight));
    ClearSets();
    // A replay gets neither task buttons nor done tasks, and starts at the first set.
    if (reason == EpisodeShowReason::DisplayMovie) return ShowSet(1);
    InitializeButtons(ShouldUpdateButtons());
    SetCurrentState(GetDoneTasks());
}

void BaseEpisode::InitializeButtons(bool updateState) {
    StarTaskButtonService::Instance().Initialize(EpisodeNo, SetItems, Object(), updateState);
}

std::string BaseEpisode::GetEpisodeName() const { return EpisodeData::GetEpisodeTitle(EpisodeNo); }
DoneTasks BaseEpisode::GetDoneTasks() const {
    return StarTaskActionStateService::Instance().GetActionsArray(EpisodeNo);
}

void BaseEpisode::TriggerMapAction(int actionId, std::function<void()> callback) {
    LogManager::LogInfo(LogTag::Episode,
                        Format("Triggering map action. Episode Name: {0} - Id: {1}.", GetEpisodeName(), actionId));
    // Set before the routine starts, because scripts read it through `IsFinalShow` to choose the
    // form of the effect.
    _isFinalShow = false;
    // Captures nothing and takes its values as parameters: a coroutine copies those into its
    // frame, while captures would die with the lambda when this method returns.
    const auto play = [](BaseEpisode* episode, int actionId) -> Routine {
        // Ids count from 1. The check sits inside the routine, so that a bad id fails under the
        // guard and not in the caller.
        if (actionId < 1 || actionId > std::ssize(episode->SetItems)) throw std::out_of_range("unknown task");
        co_await episode->PlayMapAction(actionId);
    };
    StartGuarded(play(this, actionId), std::move(callback));
}

void BaseEpisode::TriggerFinalMapAction(float delay, std::function<void()> callback) {
    LogManager::LogInfo(LogTag::Episode, "Triggering final map action. Episode Name: " + GetEpisodeName());
    _isFinalShow = true;
    StartGuarded(PlayFinalShow(delay), std::move(callback));
}

float BaseEpisode::ShowSetWithFade(int setNo) {
    const auto fadeTo = [](float alpha) { EpisodeService::Instance().ModalBackdrop.PlayFade(alpha, SetFadeDuration); };
    // Drops the set held by an earlier change. If there is no object of that name, nothing is
    // preloaded and the change goes on.
    _nextSet.Release();
    if (const SceneObject* const set = Object()->Find(Format("Set{0}", setNo))) _nextSet.Add(*set);
    // Ends a change still under way, so that its pending `ShowSet` can't undo this one.
    _moveWithFadeSequence.Kill();
    _moveWithFadeSequence = Sequence(this);
    _moveWithFadeSequence.InsertCallback(0, [fadeTo] { fadeTo(1); });
    // Swaps the sets after 0.25 s, when the screen has just turned fully black.
    _moveWithFadeSequence.InsertCallback(SetFadeDuration, [this, setNo] {
        ShowSet(setNo);
        ForgetUnseenPictures();  // the backdrop of the previous set
    });
    // Also when the episode is destroyed in between, or the screen would stay black.
    _moveWithFadeSequence.OnKill([fadeTo] {
        // The service may be gone already when the episode is destroyed along with the scene.
        if (EpisodeService::Find()) fadeTo(0);
    });
    return SetFadeDuration;
}
