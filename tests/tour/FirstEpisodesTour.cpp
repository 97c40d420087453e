#include "episodes/EpisodeGame.h"
#include "episodes/scripts/Episode01.h"
#include "tour/Tour.h"

TEST_F(Tour, Episode01_TutorialGestures) {
    OpenHome(120);
    StoreEpisodeProgress(1, 1);
    Restart();
    auto& episode = dynamic_cast<Episode01&>(ShownEpisode());
    const auto lookSoon = [&](std::string_view moment) {
        engine->StepSeconds(0.6f);
        Look(moment);
    };
    episode.PlayOrvoTalkingAnimation(false);
    lookSoon("Talking");
    episode.PlayOrvoShowingFirstTaskAnimation();
    lookSoon("FirstTask");
    episode.PlayOrvoShowingSecondTaskAnimation();
    lookSoon("SecondTask");
    episode.PlayOrvoThumbsUpAnimation();
    lookSoon("ThumbsUp");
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
