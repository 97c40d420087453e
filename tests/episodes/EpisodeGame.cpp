#include "episodes/EpisodeGame.h"

#include "data/inventory/InventoryService.h"
#include "episodes/framework/EpisodeLoaderService.h"
#include "episodes/tasks/StarTaskDataService.h"
#include "episodes/tasks/StarTaskMigrateUtil.h"
#include "episodes/tasks/StarTaskService.h"

void StoreEpisodeProgress(int episodeId, int doneCount, int stars) {
    int level = 1 + stars;
    for (int finished = 1; finished < episodeId; ++finished)
        for (const StarActionData& task : StarTaskDataService::GetEpisodeCards(finished)) level += task.StarAmount;
    DoneTasks done;
    for (int i = 0; i < doneCount; ++i) {
        const StarActionData& task = *StarTaskMigrateUtil::GetOrderOfPlay(episodeId).at(size_t(i));
        level += task.StarAmount;
        done.Add(task.ActionId);
    }
    InventoryService& inventory = InventoryService::Instance();
    inventory.SetCurrentLevel(level);
    inventory.SetCurrentEpisodeId(episodeId);
    inventory.SetCurrentEpisodeActions(done.Bits);
    inventory.SetTaskStarCount(stars);
}

BaseEpisode& ShownEpisode() {
    BaseEpisode* const episode = EpisodeLoaderService::Instance().GetEpisode(StarTaskService::Instance().ShownEpisodeId);
    if (!episode) throw std::logic_error("no episode is loaded");
    return *episode;
}
