#pragma once

#include "app/scopes/ServiceScope.h"
#include "episodes/tasks/StarActionData.h"

/// Reads and writes which tasks are done. "Current" is the episode that `StarTaskService` has in memory.
class StarTaskActionStateService final : public MainSceneScoped<StarTaskActionStateService> {
public:
    StarActionState GetState(const StarActionData& task) const;
    /// Every task of an earlier episode is done, and none of a later one.
    DoneTasks GetActionsArray(int episodeId) const;
    // These two store without telling the server. The index counts from 0.
    void SetAction(int index);
    void ClearStates();

    /// Returns whether the shown episode's done tasks meet a condition such as "(1 OR 2) AND 3".
    static bool CheckPrerequisites(const std::string& text);
    static bool CheckPrerequisites(const std::string& text, DoneTasks done);
};
