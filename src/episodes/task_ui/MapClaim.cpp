#include "episodes/task_ui/MapClaim.h"

#include "app/dialog/DialogService.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "episodes/HomeAccess.h"
#include "episodes/framework/EpisodeService.h"
#include "episodes/task_ui/EpisodeProgressPanel.h"
#include "episodes/task_ui/StarTaskActionButton.h"
#include "episodes/task_ui/StarTaskButtonService.h"
#include "episodes/tasks/StarTaskService.h"
#include "home/panels/StarPanel.h"
#include "tutorials/MainTutorialService.h"

namespace {

constexpr int LastPoppingEpisode = 4;  // later ones reveal their items under a burst of their own
constexpr float EpisodeRewardAnimationDelay = 0.7f;

/// Ends when the reveal begins, and sets `revealed` when that is over.
Routine PayAndReveal(const StarActionData* task, Ref<StarTaskActionButton> button, Signal revealed) {
    MainSceneStateService& home = MainSceneStateService::Instance();
    const auto locks = std::make_shared<LockHolds>(home.HoldAllButtonLocks());
    locks->Add(home.LogicLock);
    locks->Add(StarTaskButtonService::Instance().ActiveTaskCounter);

    const LockHold input = Home::UILock().Hold();
    Signal paid;
    button->PlayStarAnimation([paid]() mutable { paid.Set(); });
    co_await paid;
    const auto onRevealed = [locks, revealed]() mutable {
        locks->Release();
        revealed.Set();
        Home::GetStarPanel().UpdateTaskNotificationBadge();
    };
    StarTaskService::Instance().TriggerTask(*task, onRevealed, false);
}

Routine GrowProgressBar(int episodeId, Vec3 from, int layerId) {
    const LockHolds buttons = MainSceneStateService::Instance().HoldAllButtonLocks();
    if (episodeId <= LastPoppingEpisode) {
        co_await Seconds(0.4f);
        StarTaskButtonService::PlayCollectAppearParticle(from, layerId);
        co_await Seconds(0.4f);
    } else {
        co_await Seconds(1.1f);
    }
    co_await StarTaskButtonService::GenerateCollectParticle(from, layerId);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    AudioService::Instance().Play(AudioTag::Star_Task_Particle_Bar_Hit);
    co_await Home::GetProgressPanel().PlayProgressIncreaseSequence();
}

Routine PresentGift(const StarActionData* task) {
    MainSceneStateService& home = MainSceneStateService::Instance();
    const auto locks = std::make_shared<LockHolds>(home.HoldAllButtonLocks());
    locks->Add(home.EpisodeUnlockWithRewardAnimationLock);
    const bool isChest = task->Type == StarActionType::RevealAndNextMovie;
    const auto isTaskActive = [] { return StarTaskButtonService::Instance().ActiveTaskCounter.IsLocked(); };

    co_await Seconds(EpisodeRewardAnimationDelay);
    co_await While(isTaskActive);
    if (isChest) {
        // Not by a flow task: the lane may be running one that waits for this gift.
        co_await DialogService::Instance().WaitUntilAllDialogsClosed();
        MainTutorialService::Instance().TryTriggerEpisodeCompleteTutorial();
        co_await While(isTaskActive);
    }
    Home::GetPanels().PlayHideEpisodeProgressPanelAnimation(true);
    const Vec3 from = Home::GetProgressPanel().GetCurrentRewardPosition(true);
    StarTaskService::Instance().PlayEpisodeReward(RewardTrigger::ProgressPanel, from, [task, locks, isChest] {
        if (!isChest) EpisodeService::Instance().ShowNextSetCharacter(*task);
        locks->Release();
    });
}

Routine PlayClaim(const StarActionData* task, Ref<StarTaskActionButton> button) {
    StarTaskButtonService& buttons = StarTaskButtonService::Instance();
    const bool isTutorial = button->IsInTutorialMode();
    const Vec3 place = button->Object()->Position();
    LockHold sequence = buttons.StarSequenceCounter.Hold();
    // Home tasks open no dialog until the gift or Orvo is there: the gift would cover one that can't be closed first.
    const LockHold logic =
        task->Type == StarActionType::Reveal ? LockHold() : MainSceneStateService::Instance().LogicLock.Hold();
    const Signal revealed;
    co_await PayAndReveal(task, button, revealed);

    if (MapClaim::IsSilent(*task)) {
        co_await revealed;
        // The tutorial changes the set itself.
        if (task->LeadsToNextSet() && !isTutorial) EpisodeService::Instance().ShowNextSetCharacter(*task);
        co_return;
    }
    co_await GrowProgressBar(task->EpisodeId, place,
                             isTutorial ? SortingLayerUtils::TutorialLayerId : SortingLayerUtils::UiLayerId);
    sequence.Release();
    if (task->HasGift())
        co_await PresentGift(task);
    else if (!buttons.TaskInfoCounter.IsLocked() && !buttons.StarSequenceCounter.IsLocked())
        Home::GetPanels().PlayHideEpisodeProgressPanelAnimation(true);
}

}  // namespace

void MapClaim::Play(const StarActionData& task, StarTaskActionButton& button) {
    Home::Start(PlayClaim(&task, &button));
}
