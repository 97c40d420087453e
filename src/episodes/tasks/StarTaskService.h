#pragma once

#include <optional>
#include <span>

#include "app/scopes/ServiceScope.h"
#include "episodes/tasks/StarActionData.h"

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
    int CurrentEpisodeId = -1;  // above the last episode once all are finished
    int ShownEpisodeId = 1;
    std::span<const StarActionData> ShownEpisodeTasks;

    /// When the home scene opens, and when the server has changed the done tasks.
    void Initialize();
    void InitializeCurrentState(bool isCelebrationActive);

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
    bool IsCelebrationPending() const;

    StarTaskList _activeTasks;
    std::optional<StarTaskList> _lastActiveTasks;
};
