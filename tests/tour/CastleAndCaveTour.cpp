/*
 * Pictures each set of episodes 5 and 6, storing the number of finished tasks before each restart
 * so that the home screen comes up with that episode.
 */
#include "episodes/EpisodeGame.h"
#include "episodes/framework/BaseEpisode.h"
#include "tour/Tour.h"

TEST_F(Tour, Episodes05And06_Sets) {
    struct Film {
        int episodeNo, doneCount, setCount;
    };
    OpenHome(120);
    for (const auto& [episodeNo, doneCount, setCount] : {Film{5, 26, 4}, Film{6, 16, 3}}) {
        StoreEpisodeProgress(episodeNo, doneCount);
        Restart();
        for (int setNo = 1; setNo <= setCount; ++setNo) {
            ShownEpisode().ShowSet(setNo);
            Look(Format("Episode{0}Set{1}", episodeNo, setNo));
        }
    }
}
