/*
 * Opens the race's dialogs, either directly or by registering tasks for the home flow. The direct
 * methods set the current user action before they open a dialog, so that the action is in place
 * when the dialog appears. The automatic ones ask the race service whether a dialog is due, then
 * register a task that carries what it needs. The helper itself keeps no state.
 */
#include "event_ui/duck_race/DuckRaceDialogHelper.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/platform/NetworkUtils.h"
#include "app/scene/SceneManager.h"
#include "event_ui/duck_race/DuckRaceFlowTasks.h"
#include "event_ui/duck_race/dialogs/DuckRaceInfoDialog.h"
#include "event_ui/duck_race/dialogs/DuckRaceJoinDialog.h"
#include "event_ui/frame/GiveLifeAnimation.h"
#include "events/duck_race/DuckRaceEventService.h"
#include "game/MainScene.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"

static DuckRaceEventService& Race() { return DuckRaceEventService::Instance(); }

void DuckRaceDialogHelper::ShowJoinDialog(UserFlowAction action) {
    // Returning first leaves both the user action and the seen state untouched when no dialog
    // opens.
    if (!Race().IsRemainingTimeLeft()) return;
    UserFlowStatisticsService::Instance().CurrentAction = action;
    OpenDialog<DuckRaceJoinDialog>();
    Race().SetSeenState(DuckRaceEventEntity::Seen);
}

void DuckRaceDialogHelper::ShowInfoDialog(UserFlowAction action, DuckRaceInfoOptions options) {
    if (!Race().IsTryActive()) return;  // the try may have ended while a home task waited
    UserFlowStatisticsService::Instance().CurrentAction = action;
    OpenDialog<DuckRaceInfoDialog>(options.didJustJoin);
}

// Has no check of time or try, so the tutorial can open in any state of the race.
void DuckRaceDialogHelper::ShowTutorialDialog(UserFlowAction action, std::function<void()> onContinue) {
    UserFlowStatisticsService::Instance().CurrentAction = action;
    OpenDialog<DuckRaceTutorialDialog>(std::move(onContinue));
}

void DuckRaceDialogHelper::ShowOpponentsInInfoDialog() {
    if (auto* const dialog = DialogService::Instance().GetOpenedTopDialog<DuckRaceInfoDialog>())
        dialog->InitializeProgress({.playRaceStartSequence = true, .animateTrophies = true});
}

bool DuckRaceDialogHelper::CheckConnection() {
    if (NetworkUtils::IsThereConnection()) return true;
    MainSceneUI::Instance().Panels->ShowNoConnectionMessage();
    UserFlowStatisticsService::Instance().SetCurrentState(UserFlowState::DuckRaceNoConnection);
    return false;
}

void DuckRaceDialogHelper::SkipNextHomeFlowState() {
    // The cast gives null when the active scene is missing or isn't the home scene, and the call
    // then does nothing.
    if (auto* const home = dynamic_cast<MainScene*>(SceneManager::Instance().ActiveScene.get()))
        home->DisableStateSetOnce();
}

Routine DuckRaceDialogHelper::WaitUntilGiveLifeAnimationEnded() {
    // The extra half second is spent only after an animation that was really playing; otherwise
    // the caller goes on without a pause.
    if (!GiveLifeAnimation::IsPlaying()) co_return;
    co_await GiveLifeAnimation::WaitUntilEnded();
    co_await Seconds(0.5);
}

void DuckRaceDialogHelper::TryShowJoinDialogAutomatically() {
    if (Race().ShouldShowJoinDialogAutomatically()) ShowJoinDialogAutomatically();
}

// Registers the task unconditionally; callers that need the service's check use
// TryShowJoinDialogAutomatically.
void DuckRaceDialogHelper::ShowJoinDialogAutomatically() {
    std::make_shared<DuckRaceShowJoinDialogFlowTask>()->Register();
}

void DuckRaceDialogHelper::TryShowInfoDialogAutomaticallyForResult() {
    if (Race().ShouldShowInfoDialogAutomaticallyForResult())
        ShowInfoDialogAutomatically(UserFlowAction::DuckRaceFlowTask, {.isDelayed = true});
}

void DuckRaceDialogHelper::ShowInfoDialogAutomatically(UserFlowAction action, DuckRaceInfoOptions options) {
    // The dialog service may not exist yet. Then there is no top dialog, both casts give null and
    // the task is registered.
    const DialogService* const dialogs = DialogService::Find();
    const DialogBase* const top = dialogs ? dialogs->CurrentDialog() : nullptr;
    // An info or tutorial dialog on top means the player is already looking at the race, so no
    // second one is queued. A dialog further down isn't noticed.
    if (dynamic_cast<const DuckRaceInfoDialog*>(top) || dynamic_cast<const DuckRaceTutorialDialog*>(top)) return;
    // The event id is taken now, so the task holds the id of the race it was registered for, even
    // if it runs later.
    std::make_shared<DuckRaceShowInfoDialogFlowTask>(Race().GetEventId(), action, options)
        ->Register({.checkRunning = true});
}

void DuckRaceDialogHelper::ShowProgressAtHome() {
    // The task that locks the event display is registered ahead of the one that plays the
    // progress. Keep the pair and its order: the display has to hold the old standing until the
    // step is played.
    std::make_shared<DuckRaceLockEventDisplayFlowTask>()->Register({.checkAlreadyCompleted = true});
    std::make_shared<DuckRaceProgressFlowTask>()->Register({.checkAlreadyCompleted = true});
}
