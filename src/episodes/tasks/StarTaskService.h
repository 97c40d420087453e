#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "data/inventory/InventoryService.h"

/// A task of an episode, paid with stars.
struct StarActionData {
    int StarAmount = 0;
};

/// Where the player is in the current episode.
struct StarTaskDialogData {
    std::vector<StarActionData> ActiveTasks;  // open ones
    int CurrentActionCount = 0;               // done
    int AvailableActionCount = 0;
};

/// Stars, and what the player has built with them.
class StarTaskService final : public MainSceneScoped<StarTaskService> {
public:
    void Initialize() { NOT_BUILT_YET("star tasks"); }
    int GetCurrentStarAmount() const { return InventoryService::Instance().TaskStarCount(); }
    StarTaskDialogData GetDialogData() const { return {}; }
};
