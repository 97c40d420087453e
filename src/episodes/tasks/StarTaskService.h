#pragma once

#include <optional>
#include <span>

#include "app/scopes/ServiceScope.h"
#include "episodes/tasks/StarActionData.h"

struct RewardData;

/// Where a gift rises from.
enum class RewardTrigger { TaskDialog = 0, ProgressPanel = 1 };

using StarTaskList = std::vector<const StarActionData*>;

/// Where the player is in the shown episode.
struct StarTaskDialogData {
    std::string MovieName;
    int CurrentActionCount = 0;    // done tasks
    int AvailableActionCount = 0;  // all tasks
    std::span<const StarGiftData> Gifts;
    StarTaskList ActiveTasks;
    std::optional<StarTaskList> LastActiveTasks;
};

struct StarTaskProgressPanelData {
    int CurrentEpisode = 0;
    int CurrentActionCount = 0;
    std::span<const StarGiftData> Gifts;
};

/// Stars, and what the player has built with them.
///
/// The last claim of an episode stores the next episode and no done tasks at once, while this service and the screen
/// stay on the finished one until the celebration calls `InitializeCurrentState(true)`. In between, the shown tasks
/// read as not done.
class StarTaskService final : public MainSceneScoped<StarTaskService> {
public:
    int CurrentEpisodeId = -1;  // the shown one, or above the last episode once all are finished
    int ShownEpisodeId = 1;
    std::span<const StarActionData> ShownEpisodeTasks;
    std::shared_ptr<RewardData> LastClaimedRewardData;

    /// When the home scene opens, and when the server has changed the done tasks.
    void Initialize();
    /// Moves on to the stored episode and its tasks. After the last claim of an episode it does nothing, unless
    /// `isCelebrationActive` says that the finished one may leave the screen: when its celebration starts, and when
    /// `Initialize` loads all episodes anew.
    void InitializeCurrentState(bool isCelebrationActive);
    /// The episode in the save. It is ahead of `CurrentEpisodeId` while a celebration is pending.
    static int StoredEpisodeId();

    /// Pays for a task of the shown episode and gives its gift, all in one transaction; nothing is shown yet. Refuses a
    /// task that is not available or too expensive. `triggeredFrom` is for analytics.
    bool ClaimTask(int id, const std::string& triggeredFrom);
    /// Reveals a claimed task on its set.
    void TriggerTask(const StarActionData& task, std::function<void()> onComplete, bool fromDialog);
    /// Presents the gift of the last claim that had one. A chest leads on to the next episode by itself.
    void PlayEpisodeReward(RewardTrigger trigger, Vec3 startPosition, std::function<void()> onComplete);

    /// True from the last claim of an episode to the start of its celebration.
    bool IsCelebrationPending() const;
    int GetCurrentStarAmount() const;
    /// The done task with the highest id, or null.
    const StarActionData* GetCurrentDoneAction() const;
    int GetCompletedTaskCount() const;
    bool IsAllTasksCompleted() const;
    /// Whether the stars pay for the rest of the shown episode.
    bool CanMoveToNextMovie() const;
    /// The group of tasks up to one gift, for a task's index. Both count from 0. Only in episode 1 is it not the set.
    static int GetSetIndex(int episodeId, int actionIndex);

    StarTaskDialogData GetDialogData() const;
    StarTaskProgressPanelData GetProgressPanelData() const;
    /// The tasks that can be bought now.
    const StarTaskList& GetActiveTasks() const { return _activeTasks; }
    /// What could be bought before the last claim, until the task dialog has shown the change.
    const std::optional<StarTaskList>& GetLastActiveTasks() const { return _lastActiveTasks; }
    void ResetLastActiveTasks() { _lastActiveTasks.reset(); }

private:
    void StoreTask(const StarActionData& task);
    bool StoreTaskWithGift(const StarActionData& task);

    StarTaskList _activeTasks;
    std::optional<StarTaskList> _lastActiveTasks;
};
