/*
 * Pictures the gestures of the first episode's host at the start of the game, and then the sets of
 * episode 2.
 */
#include "episodes/EpisodeGame.h"
#include "episodes/scripts/Episode01.h"
#include "tour/Tour.h"

TEST_F(Tour, Episode01_TutorialGestures) {
    OpenHome(120);
    // Storing comes before the restart, which loads the progress. The cast to a reference throws
    // if another episode is shown. Each call restarts, so use the newly returned episode
    // afterwards and not an earlier one.
    const auto openAfter = [&](int tasksDone) -> Episode01& {
        StoreEpisodeProgress(1, tasksDone, 2);
        Restart();
        return dynamic_cast<Episode01&>(ShownEpisode());
    };
    const auto lookSoon = [&](std::string_view moment) {
        engine->StepSeconds(0.6f);
        Look(moment);
    };
    Episode01& bareEpisode = openAfter(0);  // he talks and points to the first task while he is alone
    bareEpisode.PlayOrvoTalkingAnimation(false);
    lookSoon("Talking");
    bareEpisode.PlayOrvoShowingFirstTaskAnimation();
    lookSoon("FirstTask");

    Episode01& episode = openAfter(1);
    episode.PlayOrvoShowingSecondTaskAnimation();
    lookSoon("SecondTask");
    episode.PlayOrvoThumbsUpAnimation();
    lookSoon("ThumbsUp");
    // Set 2 is dark when it scrolls into view, so this picture must come before the light
    // animation.
    episode.ScrollToSet2();
    lookSoon("LightsOff");
    episode.PlaySet2LightAnimation();
    lookSoon("LightsComingOn");
}

TEST_F(Tour, Episode02_Sets) {
    OpenHome(120);
    StoreEpisodeProgress(2, 13);
    Restart();
    for (int setNo = 1; setNo <= 4; ++setNo) {
        ShownEpisode().ShowSet(setNo);
        Look(Format("Set{0}", setNo));
    }
}
