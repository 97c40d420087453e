#include "event_ui/champions_league/ChampionsLeagueFlowTasks.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/flow/FlowTaskService.h"
#include "device/HapticFeedbackService.h"
#include "event_ui/EventDisplayPanel.h"
#include "event_ui/champions_league/ChampionsLeagueEventDisplay.h"
#include "event_ui/champions_league/ChampionsLeagueInfoDialog.h"
#include "event_ui/champions_league/ChampionsLeagueJoinDialog.h"
#include "event_ui/champions_league/ChampionsLeagueResultDialog.h"
#include "event_ui/champions_league/ChampionsLeagueTutorialDialog.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"
#include "protocol/events/championsLeagueInfoMeta.pb.h"
#include "tutorials/MainTutorialService.h"

using State = ChampionsLeagueServiceState;

/// Longer than a command's own time-out. A command that waits for a login has none.
static constexpr double ResultTimeLimit = 15;
static constexpr double DelayBeforeTrophies = 0.2, PanelSlideDuration = 0.5, DelayBeforeTutorial = 1;

static ChampionsLeagueEventService& League() { return ChampionsLeagueEventService::Instance(); }
static Panels& HomePanels() { return *MainSceneUI::Instance().Panels; }
static void SetAction(UserFlowAction action) { UserFlowStatisticsService::Instance().CurrentAction = action; }
static void PlayHaptic() { HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light); }

// ---- the result ----

bool ChampionsLeagueGetResultDataFlowTask::RegisterOnce() {
    if (FlowTaskService::Instance().Contains(FlowTaskLaneType::MainScene, *this, {.active = true, .upcoming = true}))
        return false;
    Register();
    return true;
}

Routine ChampionsLeagueGetResultDataFlowTask::Run() {
    if (League().GetState() == State::WaitingForClaim) {
        const auto answer = League().GetEventResultFromBackend(_groupId);
        const double deadline = Time::Real() + ResultTimeLimit;
        while (!answer->ArrivalTime && Time::Real() < deadline) co_await NextFrame();
        if (answer->Result)
            std::make_shared<ChampionsLeagueResultDialogFlowTask>(*answer->Result)
                ->Register({.checkAlreadyCompleted = true});
    }
    ReleaseButtons();
}

ChampionsLeagueResultDialogFlowTask::ChampionsLeagueResultDialogFlowTask(const Result& result)
    : EventDialogFlowTask(MainSceneFlowTaskOrder::ChampionsLeagueResultDialog),
      _result(std::make_shared<Result>(result)) {}

void ChampionsLeagueResultDialogFlowTask::OpenEventDialog() {
    if (League().GetState() != State::WaitingForClaim) return;
    SetAction(UserFlowAction::ChampionsLeagueFlowTask);
    PlayHaptic();
    OpenDialog<ChampionsLeagueResultDialog>(*_result);
}

// ---- playing ----

Routine ChampionsLeagueProgressFlowTask::Run() {
    if (!League().IsPlayingChampionsLeague()) co_return;
    const Ref<ChampionsLeagueEventDisplay> display =
        HomePanels().EventDisplayPanelRight->FindDisplay<ChampionsLeagueEventDisplay>();
    if (display) co_await Seconds(DelayBeforeTrophies);
    if (display) co_await display->PlayProgressSequence(_progressCount);
}

void ChampionsLeagueShowProgressDialogFlowTask::OpenEventDialog() {
    if (!League().IsPlayingChampionsLeague()) return;
    SetAction(UserFlowAction::ChampionsLeagueAutomaticInfoShow);
    PlayHaptic();
    OpenDialog<ChampionsLeagueInfoDialog>();
    League().SetCurrentEventSeen();
}

// ---- joining ----

Routine ChampionsLeagueJoinDialogFlowTask::Run() {
    // The server may have told meanwhile that the player has joined on another device.
    if (League().GetState() == State::RequirementsNotMet || League().IsPlayingOrWaitingForClaimChampionsLeague()) {
        ReleaseButtons();
        co_return;
    }
    HomePanels().PlayHideBottomPanelAnimation();
    HomePanels().PlayHideUIAnimation();
    co_await Seconds(PanelSlideDuration);
    co_await EventDialogFlowTask::Run();
}

void ChampionsLeagueJoinDialogFlowTask::OpenEventDialog() {
    SetAction(UserFlowAction::ChampionsLeagueFlowTask);
    OpenDialog<ChampionsLeagueJoinDialog>();
}

Routine ChampionsLeagueJoinDialogFlowTask::AfterClosing() {
    HomePanels().PlayShowBottomPanelAnimation();
    HomePanels().PlayShowUIAnimation(false);
    if (!League().IsPlayingChampionsLeague() || !MainTutorialService::ShouldShowChampionsLeagueTutorial()) co_return;
    {
        const LockHolds locks = MainSceneStateService::Instance().HoldAllButtonLocks();
        co_await Seconds(DelayBeforeTutorial);
    }
    SetAction(UserFlowAction::ChampionsLeagueAutomaticTutorial);
    ChampionsLeagueTutorialDialog::Open({.overlay = false});
    co_await DialogService::Instance().WaitUntilAllDialogsClosed();
}
