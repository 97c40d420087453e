/*
 * Sells tasks for stars and keeps the home scene's view of the shown episode. A claim has two
 * halves: ClaimTask changes the save and raises OnTaskClaimed, while TriggerTask and
 * PlayEpisodeReward later show the outcome. The episode ids and the list of active tasks are a
 * snapshot that InitializeCurrentState takes, so they lag behind the save between the halves. The
 * gap between the snapshot's episode and the stored one is what marks a pending celebration.
 */
#include "episodes/tasks/StarTaskService.h"

#include "analytics/InventoryChangedData.h"
#include "analytics/TessarAnalytics.h"
#include "analytics/UserFlowStatisticsService.h"
#include "app/dialog/DialogService.h"
#include "app/log/LogManager.h"
#include "data/inventory/InventoryService.h"
#include "data/rewards/RewardDataUtils.h"
#include "data/rewards/RewardGiver.h"
#include "data/stores/UserPropertiesDao.h"
#include "episodes/HomeAccess.h"
#include "episodes/dialogs/TaskRewardClaimDialog.h"
#include "episodes/framework/EpisodeLoaderService.h"
#include "episodes/framework/EpisodeService.h"
#include "episodes/task_ui/EpisodeProgressPanel.h"
#include "episodes/task_ui/StarTaskButtonService.h"
#include "episodes/tasks/AvailableTaskIndicatorFlowTask.h"
#include "episodes/tasks/StarTaskActionStateService.h"
#include "episodes/tasks/StarTaskDataService.h"
#include "home/MainSceneActionService.h"
#include "home/pages/MoviesPage.h"
#include "home/panels/StarPanel.h"

/// Whether the player is in the middle of something that the sets or their buttons take part in.
static bool IsEpisodePageBusy() {
    const MainSceneStateService& home = MainSceneStateService::Instance();
    return home.EpisodeActionLock.IsLocked() || home.EpisodePageLock.IsLocked() ||
           home.EpisodeUnlockWithRewardAnimationLock.IsLocked() ||
           StarTaskButtonService::Instance().TaskInfoCounter.IsLocked();
}

void StarTaskService::Initialize() {
    const bool isFirstCall = CurrentEpisodeId == -1;
    // Otherwise the server has changed the tasks. A running claim keeps its sets, and the next home scene catches up.
    if (!isFirstCall && IsEpisodePageBusy()) return InitializeCurrentState(false);
    EpisodeLoaderService::Instance().DeleteAllEpisodes();
    // Passing true also drops a pending celebration, as the sets of the finished episode have just
    // been deleted.
    InitializeCurrentState(true);
    EpisodeService::Instance().InitializeCurrentState();
    std::make_shared<AvailableTaskIndicatorFlowTask>()->Register({.checkAlreadyCompleted = true});
    Home::GetProgressPanel().Initialize();
}

void StarTaskService::InitializeCurrentState(bool isCelebrationActive) {
    if (IsCelebrationPending() && !isCelebrationActive) return;
    if (isCelebrationActive) ResetLastActiveTasks();  // they belong to the finished episode
    // A stored 0 gives 1 for both ids. A stored 11 stays 11 here but shows episode 10, so that
    // there are tasks to look up.
    CurrentEpisodeId = std::max(1, StoredEpisodeId());
    ShownEpisodeId = std::min(CurrentEpisodeId, StarTaskDataService::MaxEpisodeNumber);
    // This is a view, and the active tasks are pointers into it, so both rely on the service's
    // list staying in place.
    ShownEpisodeTasks = StarTaskDataService::GetEpisodeCards(ShownEpisodeId);
    _activeTasks.clear();
    for (const StarActionData& task : ShownEpisodeTasks)
        if (task.State() == StarActionState::Available) _activeTasks.push_back(&task);
}

bool StarTaskService::IsCelebrationPending() const {
    // The -1 from before the first load must be excluded, or a stored episode would look like one
    // that is ahead and the first load with false would be skipped.
    return CurrentEpisodeId != -1 && CurrentEpisodeId < StoredEpisodeId();
}

int StarTaskService::StoredEpisodeId() { return UserPropertiesDao::Instance().CurrentEpisodeId(); }

// ---- claiming ----

bool StarTaskService::ClaimTask(int id, const std::string& triggeredFrom) {
    const StarActionData& task = StarTaskDataService::GetTask(ShownEpisodeId, id);
    // The pending check comes first because the done tasks are already cleared for the next
    // episode, so the state of a shown task means nothing then. The star check keeps the balance
    // from going below zero.
    if (IsCelebrationPending() || task.State() != StarActionState::Available ||
        GetCurrentStarAmount() < task.StarAmount) {
        LogManager::LogWarning(LogTag::DidaRuvu,
                               Format("Task {0} of episode {1} can't be bought now.", id, ShownEpisodeId));
        return false;
    }
    if (task.HasGift()) {
        if (!StoreTaskWithGift(task)) return false;
    } else {
        StoreTask(task);
        // StoreTask changes the inventory with sync off, so a claim without a gift has to send it
        // here.
        InventoryService::Instance().SendInventoryToBackend();
    }

    // The counter keeps its number, and counts down as the stars fly.
    StarPanel& stars = Home::GetStarPanel();
    stars.SetDelayedStarAmount(stars.DelayedStarAmount() - task.StarAmount);
    // The active tasks are not rebuilt by the claim, so this copy still holds the claimed task. It
    // has to be taken before the event below, since a listener may call TriggerTask, which
    // rebuilds them.
    _lastActiveTasks = _activeTasks;
    // The reward data stays from the last claim with a gift, so it is read just for tasks that
    // have one; otherwise an older gift would be reported, or a null pointer read.
    TessarAnalytics::SendTaskCompleteData(task, task.HasGift() ? LastClaimedRewardData->Rewards : RewardList(),
                                          triggeredFrom);
    MainSceneActionService::Instance().OnTaskClaimed.Raise(task);
    return true;
}

void StarTaskService::StoreTask(const StarActionData& task) {
    InventoryService& inventory = InventoryService::Instance();
    StarTaskActionStateService& states = StarTaskActionStateService::Instance();
    inventory.ChangeTogether([&] {
        inventory.SetItemAmount(InventoryType::TaskStar, GetCurrentStarAmount() - task.StarAmount, {.sync = false});
        // Ids count from 1 and the stored states from 0. This must precede the completion test,
        // which has to see the new task as done.
        states.SetAction(task.ActionId - 1);
        if (IsAllTasksCompleted()) {
            // The states hold no episode, so those left over would count as done tasks of the next
            // one. CurrentEpisodeId itself is not raised: after the last task of episode 2 the
            // save says 3 and this service 2, which makes IsCelebrationPending true.
            states.ClearStates();
            inventory.SetItemAmount(InventoryType::Episode, CurrentEpisodeId + 1, {.sync = false});
        }
        return true;
    });
}

bool StarTaskService::StoreTaskWithGift(const StarActionData& task) {
    const bool isChest = task.Type == StarActionType::RevealAndNextMovie;
    const std::shared_ptr<RewardData> gift = MakeReward(isChest ? RewardType::Chest : RewardType::GiftBox, -1);
    gift->Rewards = isChest ? RewardDataUtils::GetEpisodeChestRewardData()
                            : RewardDataUtils::GetNextRewardData(RewardType::GiftBox);
    const char* const reason = isChest ? InventoryChangedData::NewEpisodeReward : InventoryChangedData::NewSetReward;
    // The payment runs as a callback of the reward, which ties the two together. It holds the task
    // by reference, so it has to be called before Give returns. On failure the previous reward
    // data stays in place.
    if (!RewardGiver::Give({gift}, {.reason = reason, .markClaimed = [&] { StoreTask(task); }})) return false;
    LastClaimedRewardData = gift;
    return true;
}

// ---- showing a claim ----

void StarTaskService::TriggerTask(const StarActionData& task, std::function<void()> onComplete, bool fromDialog) {
    // Picks up the tasks that the claim unlocked. After the last task of an episode this returns
    // at once, so the finished set can still play its reveal.
    InitializeCurrentState(false);
    Home::GetMoviesPage().UpdateMovieEntries();
    EpisodeService::Instance().ActivateTask(task, fromDialog, std::move(onComplete));
    if (fromDialog) StarTaskButtonService::Instance().UpdateButton(task.ActionId - 1);
}

void StarTaskService::PlayEpisodeReward(RewardTrigger trigger, Vec3 startPosition, std::function<void()> onComplete) {
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::TaskGiftReached;
    // Needs an earlier claim with a gift, as the pointer is not tested.
    const bool isChest = LastClaimedRewardData->RewardType == RewardType::Chest;
    const auto finish = [onComplete = std::move(onComplete)] {
        Home::GetStarPanel().UpdateTaskNotificationBadge();
        if (onComplete) onComplete();
        // Comes after the caller's callback, so the panel reads the progress as that callback
        // leaves it.
        Home::GetProgressPanel().LoadProgressData();
    };
    OpenDialog<TaskRewardClaimDialog>(LastClaimedRewardData,
                                      ClaimOptions{.title = isChest ? "Movie Chest" : "Scene Gift",
                                                   .info = isChest ? "That's a wrap!" : "Another scene is finished!",
                                                   .from = startPosition,
                                                   .startScale = isChest ? 0.85f : 0.61f,
                                                   .swing = trigger == RewardTrigger::ProgressPanel,
                                                   .onComplete = finish});
}

// ---- progress ----

int StarTaskService::GetCurrentStarAmount() const { return InventoryService::Instance().TaskStarCount(); }

const StarActionData* StarTaskService::GetCurrentDoneAction() const {
    const StarActionData* last = nullptr;
    // Runs to the end rather than stopping at a gap, since tasks can be done out of order: with 1,
    // 2 and 4 done it returns 4.
    for (const StarActionData& task : ShownEpisodeTasks)
        if (task.Done()) last = &task;
    return last;
}

int StarTaskService::GetCompletedTaskCount() const {
    return int(std::ranges::count_if(ShownEpisodeTasks, &StarActionData::Done));
}

bool StarTaskService::IsAllTasksCompleted() const {
    // Also true for an empty list, so it says nothing before the tasks are loaded.
    return std::ranges::all_of(ShownEpisodeTasks, &StarActionData::Done);
}

bool StarTaskService::CanMoveToNextMovie() const {
    // With 5 stars and open tasks for 2 and 3 the rest is 0, which is enough. Done tasks are left
    // out because their price is already gone from the balance.
    int stars = GetCurrentStarAmount();
    for (const StarActionData& task : ShownEpisodeTasks)
        if (!task.Done()) stars -= task.StarAmount;
    return stars >= 0;
}

int StarTaskService::GetSetIndex(int episodeId, int actionIndex) {
    const std::vector<StarGiftData>& gifts = StarTaskDataService::GetEpisodeGifts(episodeId);
    // A gift's position is the number of tasks up to it, in rising order. With positions 3 and 7,
    // index 2 gives group 0 and index 3 gives group 1; index 7 is logged and gives 0, which
    // callers can't tell from the first group.
    for (size_t i = 0; i < gifts.size(); ++i)
        if (gifts[i].Position > actionIndex) return int(i);
    LogManager::LogError(LogTag::DidaRuvu,
                         Format("Could not find action id:{0} in episode:{1}", actionIndex, episodeId));
    return 0;
}

StarTaskDialogData StarTaskService::GetDialogData() const {
    return {.MovieName = EpisodeService::GetEpisodeName(ShownEpisodeId),
            .CurrentActionCount = GetCompletedTaskCount(),
            .AvailableActionCount = int(ShownEpisodeTasks.size()),
            .Gifts = StarTaskDataService::GetEpisodeGifts(ShownEpisodeId),
            .ActiveTasks = _activeTasks,
            .LastActiveTasks = _lastActiveTasks};
}

StarTaskProgressPanelData StarTaskService::GetProgressPanelData() const {
    return {.CurrentEpisode = ShownEpisodeId,
            .CurrentActionCount = IsCelebrationPending() ? int(ShownEpisodeTasks.size()) : GetCompletedTaskCount(),
            .Gifts = StarTaskDataService::GetEpisodeGifts(ShownEpisodeId)};
}
