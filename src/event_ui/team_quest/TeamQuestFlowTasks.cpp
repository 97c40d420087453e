#include "event_ui/team_quest/TeamQuestFlowTasks.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/dialog/DialogService.h"
#include "app/flow/FlowTaskService.h"
#include "app/platform/NetworkUtils.h"
#include "data/user/UserService.h"
#include "episodes/task_ui/StarTaskButtonService.h"
#include "event_ui/EventDisplayPanel.h"
#include "event_ui/team_quest/TeamQuestDialogService.h"
#include "event_ui/team_quest/TeamQuestEventDisplay.h"
#include "events/team_quest/TeamQuestEventService.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"

static constexpr double DelayBeforeProgress = 0.2;
static constexpr FlowTaskSearch Pending{.active = true, .upcoming = true, .running = true};

static TeamQuestEventService& Quest() { return TeamQuestEventService::Instance(); }

static bool IsEpisodeAnimating() {
    const StarTaskButtonService& tasks = StarTaskButtonService::Instance();
    return MainSceneStateService::Instance().EpisodeUnlockWithRewardAnimationLock.IsLocked() ||
           tasks.ActiveTaskCounter.IsLocked() || tasks.StarSequenceCounter.IsLocked();
}

// ---- progress ----

void TeamQuestProgressFlowTask::RegisterOrMerge() {
    for (const auto& task : FlowTaskService::Instance().EnumerateTasks(FlowTaskLaneType::MainScene, Pending))
        if (auto* const pending = dynamic_cast<TeamQuestProgressFlowTask*>(task.get())) {
            pending->_progressAmount += _progressAmount;
            return;
        }
    Register();
}

bool TeamQuestProgressFlowTask::IsAvailablePreCheck() { return Quest().IsPlaying(); }

Routine TeamQuestProgressFlowTask::Run() {
    co_await While(IsEpisodeAnimating);
    const Ref<TeamQuestEventDisplay> display =
        MainSceneUI::Instance().Panels->EventDisplayPanelRight->FindDisplay<TeamQuestEventDisplay>();
    if (!display) co_return;
    co_await Seconds(DelayBeforeProgress);
    if (display) co_await display->DoProgress(_progressAmount, _questType);
}

// ---- the info dialog ----

void TeamQuestShowInfoDialogFlowTask::TryRegister() {
    if (!FlowTaskService::Instance().Contains(FlowTaskLaneType::MainScene, *this, Pending)) return Register();
    LogManager::LogWarning(LogTag::TeamQuest,
                           "Cannot register TeamQuestShowInfoDialogFlowTask. It is already in active, upcoming or "
                           "running flow task list");
}

bool TeamQuestShowInfoDialogFlowTask::IsEqual(const FlowTask& other) const {
    const auto* const task = dynamic_cast<const TeamQuestShowInfoDialogFlowTask*>(&other);
    return task && task->EventId == EventId;
}

void TeamQuestShowInfoDialogFlowTask::OnLaneStarted() {
    PromptFlowTask::OnLaneStarted();
    _eventLock = Quest().InfoDialogLockCounter.Hold();
}

bool TeamQuestShowInfoDialogFlowTask::IsAvailablePreCheck() {
    const char* const obstacle = !NetworkUtils::IsThereConnection()                       ? "no internet connection"
                                 : Quest().State() == TeamQuestServiceState::NotAvailable ? "event is not available"
                                                                                          : nullptr;
    if (obstacle)
        LogManager::LogError(LogTag::TeamQuest,
                             Format("TeamQuestShowInfoDialogFlowTask is registered but {0}!", obstacle));
    // If the next event has become current meanwhile, `_onCompleted` would mark that one as finished.
    return !obstacle && Quest().IsCurrentEvent(EventId) && UserService::Instance().TeamId() > 0 &&
           Quest().IsTeamEligibleForEvent();
}

Routine TeamQuestShowInfoDialogFlowTask::Run() {
    co_await While([] { return IsEpisodeAnimating() || DialogService::Instance().IsAnyActiveDialog(); });
    if (!IsAvailablePreCheck()) co_return Kill();  // the player may have been kicked during the waits

    ReleaseButtons();
    _eventLock.Release();  // the dialog takes its own
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::TeamQuestJoinTeamFlowTask;
    const Signal wasShown;
    TeamQuestDialogService::ShowInfoDialog([signal = wasShown]() mutable { signal.Set(); });
    co_await DialogService::Instance().WaitUntilAllDialogsClosed();
    if (wasShown.IsSet() && _onCompleted) _onCompleted(EventId);
}

void TeamQuestShowInfoDialogFlowTask::Kill() {
    PromptFlowTask::Kill();
    _eventLock.Release();
}
