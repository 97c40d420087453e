#pragma once

#include "episodes/tasks/StarActionData.h"

class StarTaskActionButton;

/// The show after a task was bought on its set: the stars, the reveal, the spark to the progress bar, and the gift if
/// one was reached. The task is stored before any of it begins.
class MapClaim {
public:
    static void Play(const StarActionData& task, StarTaskActionButton& button);
    /// The two tasks of the first tutorials are bought without the progress panel.
    static bool IsSilent(const StarActionData& task) { return task.EpisodeId == 1 && task.ActionId <= 2; }
};
