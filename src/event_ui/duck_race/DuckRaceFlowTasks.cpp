#include "event_ui/duck_race/DuckRaceFlowTasks.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/platform/NetworkUtils.h"
#include "device/HapticFeedbackService.h"
#include "event_ui/duck_race/DuckRaceEventDisplay.h"
#include "events/duck_race/DuckRaceEventService.h"
#include "events/duck_race/DuckRaceProgressService.h"

static DuckRaceEventService& Race() { return DuckRaceEventService::Instance(); }
static void Pulse() { HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light); }

// ---- the display ----

void DuckRaceLockEventDisplayFlowTask::OnLaneStarted() {
    DuckRaceEventDisplay* const display = DuckRaceEventDisplay::Find();
    const DuckRaceProgresses& lanes = DuckRaceProgressService::Instance().LevelStartProgresses;
    if (!display || lanes.empty() || Race().StateAtLevelStart == DuckRaceState::None) return;
    display->LockIdleAnimation(true);
    display->UpdateState(Race().StateAtLevelStart, lanes);
}

Routine DuckRaceLockEventDisplayFlowTask::Run() {
    if (DuckRaceEventDisplay* const display = DuckRaceEventDisplay::Find()) display->StopUpdate();
    co_return;
}

Routine DuckRaceProgressFlowTask::Run() {
    const Ref<DuckRaceEventDisplay> display = DuckRaceEventDisplay::Find();
    if (!display) co_return;
    co_await Seconds(0.5);
    if (display) co_await display->DoProgress();
    if (!display) co_return;
    display->ResumeUpdate();
    display->LockIdleAnimation(false);
}

bool DuckRaceShowBubbleFlowTask::IsAvailablePreCheck() { return NetworkUtils::IsThereConnection(); }

Routine DuckRaceShowBubbleFlowTask::Run() {
    DuckRaceEventDisplay* const display = DuckRaceEventDisplay::Find();
    if (!display) co_return LogManager::LogWarning(LogTag::DuckRace, "Event display is null for bubble flow task.");
    const auto type = DuckRaceBubbleProcessorService::Instance().GetDueBubble();
    if (!type) co_return LogManager::LogWarning(LogTag::DuckRace, "Bubble type to show animation is not found");
    DuckRaceBubbleProcessorService::Instance().Save(*type);
    LogManager::LogInfo(LogTag::DuckRace, Format("Bubble is {0}", EnumName(*type)));
    co_await display->PlayBubbleAnimation(*type);
}

// ---- dialogs ----

bool DuckRaceJoinFromGameplayFlowTask::IsAvailablePreCheck() { return Race().IsRemainingTimeLeft(); }

void DuckRaceJoinFromGameplayFlowTask::OpenEventDialog() {
    if (!Race().IsRemainingTimeLeft()) return;
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::DuckRaceFlowTask;
    if (!DuckRaceDialogHelper::CheckConnection()) return;
    Pulse();
    Race().StartJoinFlow(UserFlowAction::DuckRaceFlowTask);
}

bool DuckRaceShowInfoDialogFlowTask::IsEqual(const FlowTask& other) const {
    const auto* const info = dynamic_cast<const DuckRaceShowInfoDialogFlowTask*>(&other);
    return info && info->EventId == EventId;
}

std::optional<Wait> DuckRaceShowInfoDialogFlowTask::DelayBeforeRunSeconds() const {
    return _options.isDelayed ? std::optional(Seconds(0.5)) : std::nullopt;
}

void DuckRaceShowInfoDialogFlowTask::OpenEventDialog() {
    Pulse();
    DuckRaceDialogHelper::ShowInfoDialog(_userFlowAction, _options);
}

bool DuckRaceShowJoinDialogFlowTask::IsAvailablePreCheck() {
    return Race().IsRemainingTimeLeft() && !Race().IsPlaying();
}

void DuckRaceShowJoinDialogFlowTask::OpenEventDialog() {
    Pulse();
    DuckRaceDialogHelper::ShowJoinDialog(UserFlowAction::DuckRaceFlowTask);
}
