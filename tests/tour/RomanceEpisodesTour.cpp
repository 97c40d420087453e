/*
 * Shows the sets of episodes 7 and 8 one by one, after storing each episode's progress and
 * restarting so that the game comes up with it.
 */
#include "episodes/EpisodeGame.h"
#include "episodes/framework/BaseEpisode.h"
#include "tour/Tour.h"

TEST_F(Tour, Episodes07And08_Sets) {
    struct Film {
        int episodeNo, doneCount, setCount;
    };
    OpenHome(120);
    for (const auto& [episodeNo, doneCount, setCount] : {Film{7, 11, 4}, Film{8, 12, 2}}) {
        StoreEpisodeProgress(episodeNo, doneCount);
        Restart();
        for (int setNo = 1; setNo <= setCount; ++setNo) {
            ShownEpisode().ShowSet(setNo);
            Look(Format("Episode{0}Set{1}", episodeNo, setNo));
        }
    }
}
