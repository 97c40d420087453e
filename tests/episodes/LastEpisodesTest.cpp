#include "engine/animation/Animator.h"
#include "episodes/EpisodeGame.h"
#include "episodes/framework/BaseEpisode.h"

class LastEpisodes : public EpisodeGame {
protected:
    static bool IsWolfIn(StateId state) { return Find("Set3/Detective").GetComponent<Animator>()->Current().Is(state); }
};

TEST_F(LastEpisodes, TheWolfSearchesOnceHeHasTheGlassAndAlsoAfterAReload) {
    OpenEpisode(9, 16);
    EXPECT_TRUE(IsWolfIn("WolfIdle"));
    Reveal(18);
    EXPECT_TRUE(IsWolfIn("WolfMagnify"));

    StoreEpisodeProgress(9, 17);
    RestartAtHome();
    engine->StepSeconds(0.5f);
    EXPECT_TRUE(IsWolfIn("WolfMagnify"));
    EXPECT_FALSE(Find("Set3/Trail").IsActive());
    Reveal(20);
    EXPECT_TRUE(Find("Set3/Trail").IsActive());
}

TEST_F(LastEpisodes, ThePowderComesWithTheTailcoatAndStaysOutOfTheFilm) {
    OpenEpisode(10, 6);
    Reveal(7);
    EXPECT_FALSE(Find("Set2/Powder").IsActive());
    Reveal(8);
    EXPECT_TRUE(Find("Set2/Powder").IsActive());

    PlayFinalShow();
    EXPECT_FALSE(Find("Set2/Powder").IsActive());
}
