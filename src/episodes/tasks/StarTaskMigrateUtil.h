#pragma once

#include "episodes/tasks/StarActionData.h"

struct TaskProgressStruct {
    int CurrentEpisodeId = 1;
    int CurrentTaskId = 0;  // the number of done tasks in that episode
    int StarAmount = 0;
    bool operator==(const TaskProgressStruct&) const = default;
};

/// Keeps the stored tasks in step with the level: every level won gave one star, which is either held or spent. Where
/// that doesn't add up, the tasks are rebuilt as if the player had bought them in order.
class StarTaskMigrateUtil {
public:
    /// Runs at every start, and when the server has changed the done tasks.
    static void TryMigrate();
    static bool IsMigrationNeeded();
    /// The result is always the beginning of a set; the stars of an unfinished set are given back.
    static TaskProgressStruct Migrate(int currentLevel, int currentStarCount);

    /// The tasks of an episode in the order in which their prerequisites unlock them.
    static std::vector<const StarActionData*> GetOrderOfPlay(int episodeId);
};
