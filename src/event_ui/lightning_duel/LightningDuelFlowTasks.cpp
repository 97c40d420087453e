/*
 * Connects the duel to the queue of home prompts: the score of a won level, the result, and the
 * offer of a new duel. The two dialog tasks inherit their open-and-wait order from
 * EventDialogFlowTask and fill in its steps. Each sets the current user flow action before it
 * opens its dialog, so that the opening is recorded under the right cause.
 */
#include "event_ui/lightning_duel/LightningDuelFlowTasks.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/input/InputManager.h"
#include "app/scene/SceneManager.h"
#include "event_ui/EventDisplayPanel.h"
#include "event_ui/lightning_duel/LightningDuelEventDisplay.h"
#include "events/lightning_duel/LightningDuelEventService.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"
#include "tutorials/MainTutorialService.h"

static constexpr double DelayBeforeScore = 0.2, DelayBeforeTutorial = 1.25;

static LightningDuelEventService& Duel() { return LightningDuelEventService::Instance(); }
static void SetAction(UserFlowAction action) { UserFlowStatisticsService::Instance().CurrentAction = action; }

Routine LightningDuelProgressFlowTask::Run() {
    const Ref<LightningDuelEventDisplay> display =
        MainSceneUI::Instance().Panels->EventDisplayPanelLeft->FindDisplay<LightningDuelEventDisplay>();
    if (!display) co_return;
    co_await Seconds(DelayBeforeScore);
    // Checked again because the display may have been removed during the delay.
    if (display) co_await display->PlayProgressSequence(_progress);
}

bool LightningDuelShowResultDialogFlowTask::IsAvailablePreCheck() {
    return Duel().ShouldShowResultDialogAutomatically();
}

void LightningDuelShowResultDialogFlowTask::OpenEventDialog() {
    if (!IsAvailablePreCheck()) return;  // the player has opened the result while this task waited
    SetAction(UserFlowAction::LightningDuelAutomaticResultShow);
    Duel().ShowResultDialog();
}

void LightningDuelShowInfoDialogFlowTask::OpenEventDialog() {
    SetAction(UserFlowAction::LightningDuelFlowTask);
    Duel().ShowInfoDialog();
}

Routine LightningDuelShowInfoDialogFlowTask::AfterOpening() {
    // The info dialog may not have opened, or may be closed already; the tutorial must not appear
    // without it.
    if (!DialogService::Instance().IsAnyActiveDialog() || !MainTutorialService::ShouldShowLightningDuelTutorial())
        co_return;
    {
        // Both locks last only for this block. They keep the player from tapping during the 1.25 s
        // pause and are released before the tutorial opens, which needs a tap to continue.
        const auto buttonLocks = MainSceneStateService::Instance().HoldAllButtonLocks();
        const auto inputLock = SceneManager::Instance().ActiveScene->GetInputManager()->UILock.Hold();
        co_await Seconds(DelayBeforeTutorial);
    }
    SetAction(UserFlowAction::LightningDuelAutomaticTutorial);
    Duel().ShowTutorialDialog(true, [] { MainTutorialService::Instance().TryTriggerLightningDuelJoinTutorial(); });
}
