#include "engine/particles/ParticleSystem.h"
#include "episodes/EpisodeGame.h"
#include "episodes/scripts/Episode01.h"

class FirstEpisodes : public EpisodeGame {
protected:
    static float TimeOf(int actionId) {
        return ShownEpisode().SetItems[actionId - 1]->Animator->Current().normalizedTime;
    }
    static bool IsSunLit() { return Find("Set2/Lights/Disc").GetComponent<SpriteRenderer>()->Alpha() == 1; }
    static bool IsFanOn() { return Find("Set4/Fan").GetComponent<Animator>()->IsEnabled(); }
};

TEST_F(FirstEpisodes, OrvosHairAndTheSunsetFollowTheProgress) {
    struct Case {
        int doneCount, stars;
        bool isCombed, isSunLit;
    };
    const Case cases[] = {{0, 5, false, false}, {1, 0, false, false}, {1, 1, true, false}, {2, 0, false, true}};
    OpenEpisode(1, 0, 2);  // without a won level the game would start in level 1
    for (const auto& [doneCount, stars, isCombed, isSunLit] : cases) {
        SCOPED_TRACE(Format("{0} tasks, {1} stars", doneCount, stars));
        Reload(doneCount, stars);
        EXPECT_EQ(IsShown("Set1/Orvo/Figure/Hips/Body/Neck/Head/Hair"), isCombed);
        EXPECT_EQ(IsShown("Set1/Orvo/Figure/Hips/Body/Neck/Head/Hat"), !isCombed);
        EXPECT_EQ(IsSunLit(), isSunLit);
    }
}

TEST_F(FirstEpisodes, OrvoHasEveryGestureOfTheTutorials) {
    OpenEpisode(1, 0, 2);
    auto& episode = dynamic_cast<Episode01&>(ShownEpisode());
    const auto stateAfter = [&](float seconds) {
        engine->StepSeconds(seconds);
        return Find("Set1/Orvo").GetComponent<Animator>()->Current();
    };
    episode.PlayOrvoTalkingAnimation(true);
    EXPECT_TRUE(stateAfter(0.2f).Is("Set1OrvoTalking1Animation"));
    episode.PlayOrvoShowingFirstTaskAnimation();
    EXPECT_TRUE(stateAfter(0.2f).Is("Set1OrvoTalking2Animation"));
    episode.PlayOrvoShowingSecondTaskAnimation();
    EXPECT_TRUE(stateAfter(0.2f).Is("Set1OrvoTalking3Animation"));
    episode.PlayOrvoThumbsUpAnimation();
    EXPECT_TRUE(stateAfter(0.2f).Is("Set1OrvoThumbsUpAnimation"));
    EXPECT_TRUE(stateAfter(2.2f).Is("Set1OrvoIdleAnimation"));
}

TEST_F(FirstEpisodes, TheFirstFilmPlaysAtSeaWithTheLoversInStep) {
    OpenEpisode(1, 4);
    EXPECT_NEAR(PlayFinalShow(), 3.36f, 0.1f);
    EXPECT_TRUE(IsShown("Set1/MakeUp"));
    EXPECT_TRUE(IsSunLit());
    EXPECT_NEAR(TimeOf(5), TimeOf(4), 0.01f);
}

TEST_F(FirstEpisodes, TheRayAndTheFanWaitForTheHero) {
    OpenEpisode(2, 9);
    EXPECT_FALSE(IsShown("Set3/Gunner/Ray"));
    Reveal(10);
    EXPECT_TRUE(IsShown("Set3/Gunner/Ray"));
    EXPECT_NEAR(TimeOf(9), TimeOf(10), 0.01f);

    Reload(11);
    EXPECT_TRUE(IsShown("Set3/Gunner/Ray"));
    EXPECT_FALSE(IsFanOn());
    Reveal(12);
    EXPECT_TRUE(IsFanOn());
    Reload(12);
    EXPECT_TRUE(IsFanOn());
}

TEST_F(FirstEpisodes, TheSecondFilmEndsWithEverybodyInStep) {
    OpenEpisode(2, 13);
    // Each of the 21 waits may end up to a frame late.
    EXPECT_NEAR(PlayFinalShow(), 13.19f + 0.17f, 0.19f);
    EXPECT_NEAR(TimeOf(13), TimeOf(12), 0.01f);
    EXPECT_NEAR(TimeOf(14), TimeOf(12), 0.01f);
}

TEST_F(FirstEpisodes, TheCoilsSparkAgainWhenAHiddenEpisodeIsShown) {
    OpenEpisode(2);
    ShownEpisode().Show(false);
    ShownEpisode().Show(true);
    engine->StepSeconds(0.3f);
    const auto coils = Find("Set1/Coils").GetComponentsBelow<ParticleSystem>();
    EXPECT_EQ(std::ranges::count_if(coils, &ParticleSystem::IsPlaying), 6);
}
