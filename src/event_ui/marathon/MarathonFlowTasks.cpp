/*
 * Brings a marathon's results to the home scene as queued flow tasks. The progress task flies the
 * gained item to the panel and then awaits the panel's own animation, which handles the claims of
 * completed steps. The pending task goes through rewards still owed without that animation, and
 * the info task opens the event dialog.
 */
#include "event_ui/marathon/MarathonFlowTasks.h"

#include "app/resources/CreateFromTemplate.h"
#include "data/rewards/RewardGiver.h"
#include "device/HapticFeedbackService.h"
#include "event_ui/marathon/MarathonCollectItem.h"
#include "event_ui/marathon/MarathonProgressPanel.h"
#include "event_ui/marathon/MarathonRewardIcon.h"
#include "events/marathon/MarathonEventService.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"
#include "home/rewards/claim/RewardClaimAnimation.h"

static MarathonEventService& Marathon() { return MarathonEventService::Instance(); }
static Panels& HomePanels() { return *MainSceneUI::Instance().Panels; }

bool MarathonProgressFlowTask::IsAvailablePreCheck() {
    if (Marathon().IsPlaying() && Marathon().GetCurrentEventId() == _eventId) return true;
    LogManager::LogWarning(LogTag::Marathon,
                           "Marathon event progress task was registered but event is not available, skipping task.");
    return false;
}

void MarathonProgressFlowTask::OnLaneStarted() {
    // A completed step leaves the cached step behind the stored one: 2 against 3 takes the button
    // locks here, 2 against 2 leaves them empty.
    if (Marathon().CurrentStep() > Marathon().LastStep())
        _buttonLocks = MainSceneStateService::Instance().HoldAllButtonLocksUntilTurn();
}

Routine MarathonProgressFlowTask::Run() {
    const LockHolds locks = MainSceneStateService::Instance().HoldPageAndActionLocks();
    const Ref<MarathonProgressPanel> panel = HomePanels().MarathonProgressPanel;
    // Set before the item flies, since the panel's animation sets it too late to keep an event or
    // focus change from redrawing the bar meanwhile.
    panel->ProgressAnimationPlaying = true;
    const Ref<MarathonCollectItem> item = &CreateFromTemplate<MarathonCollectItem>(
        MarathonCollectItem::TemplatePath, ScopeManager::MainSceneScope()->ScopeObject());
    co_await item->AppearAndCollect(_gainedProgress, _scoreMultiplier, panel->CollectItemIcon);
    Destroy(item->Object());
    co_await panel->PlayProgressAnimation();
    _buttonLocks.Release();
    // The event can change during the awaits; rewards that are still held back are then released
    // as if the task were killed.
    if (Marathon().GetCurrentEventId() != _eventId) Kill();
}

void MarathonProgressFlowTask::Kill() {
    _buttonLocks.Release();
    // Some rewards have not flown to their counters.
    if (MainSceneUI::Find()) RewardGiver::ReleaseHeldBack();
}

Routine MarathonPendingRewardFlowTask::Run() {
    ReleaseButtons();
    for (const MarathonPendingRewards::Step step : MarathonPendingRewards::All()) {
        const auto reward = MarathonEventService::GetPendingReward(step);
        if (reward && reward->RewardType == RewardType::Selectable) {
            const Ref<RewardClaimAnimation> host = &RewardClaimAnimation::Create();
            co_await host->PresentChoice(reward, HomePanels().MarathonProgressPanel->RewardIcon->Object()->Position(),
                                         [step](const auto& option) { Marathon().ClaimSelectedReward(step, option); });
            // The reference turns false once the host is gone, so one choice is over before the
            // next pending step begins.
            co_await While([host] { return bool(host); });
        } else {
            Marathon().ClaimDoubleScore(step);
            HomePanels().TryShowMarathonScoreMultiplierTimer(false);
        }
    }
}

void MarathonShowInfoDialogFlowTask::OpenEventDialog() {
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    Marathon().ShowEventDialogFromFlow();
}
