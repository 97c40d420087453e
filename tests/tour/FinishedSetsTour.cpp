#include "episodes/framework/EpisodeLoaderService.h"
#include "episodes/framework/EpisodeService.h"
#include "episodes/tasks/StarTaskMigrateUtil.h"
#include "episodes/tasks/StarTaskService.h"
#include "tour/Tour.h"

/// Shows every set of the episode with all its items, and calls `look` with a name for each picture.
static void ShowFinishedSets(int episodeNo, const std::function<void(const std::string&)>& look) {
    const StarTaskList tasks = StarTaskMigrateUtil::GetOrderOfPlay(episodeNo);
    // A restart with every task done would open the next episode, so only this one is loaded anew.
    StoreEpisodeProgress(episodeNo, int(tasks.size()));
    StarTaskService::Instance().InitializeCurrentState(false);
    EpisodeLoaderService::Instance().DeleteEpisode(episodeNo);
    for (int setNo = 1; setNo <= tasks.back()->SetNo; ++setNo) {
        EpisodeService::ShowSet(episodeNo, setNo, false);
        look(Format("Episode{0}Set{1}", episodeNo, setNo));
    }
}

TEST_F(Tour, Episodes_FinishedSets) {
    OpenHome(120);
    for (const int episodeNo : {3, 4, 7, 9, 10}) {
        StoreEpisodeProgress(episodeNo, 0);
        Restart();
        ShowFinishedSets(episodeNo, [this](const std::string& name) {
            engine->StepSeconds(0.7f);
            Look(name);
        });
    }
}
