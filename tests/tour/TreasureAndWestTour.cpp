#include "episodes/EpisodeGame.h"
#include "episodes/framework/EpisodeLoaderService.h"
#include "episodes/framework/EpisodeService.h"
#include "episodes/tasks/StarTaskService.h"
#include "tour/Tour.h"

TEST_F(Tour, Episodes03And04_Sets) {
    struct Film {
        int episodeNo, taskCount, setCount;
    };
    OpenHome(120);
    for (const auto& [episodeNo, taskCount, setCount] : {Film{3, 20, 4}, Film{4, 15, 3}}) {
        StoreEpisodeProgress(episodeNo, 0);
        Restart();
        // A restart with every task done would open the next episode, so only this one is loaded anew.
        StoreEpisodeProgress(episodeNo, taskCount);
        StarTaskService::Instance().InitializeCurrentState(false);
        EpisodeLoaderService::Instance().DeleteEpisode(episodeNo);
        for (int setNo = 1; setNo <= setCount; ++setNo) {
            EpisodeService::ShowSet(episodeNo, setNo, false);
            engine->StepSeconds(0.7f);
            Look(Format("Episode{0}Set{1}", episodeNo, setNo));
        }
    }
}
