/*
 * Plays chosen moments of episodes 5 and 6 and checks which objects are active, which state an
 * animator is in and whether a particle system plays. The tests open an episode with a number of
 * tasks already done, start a reveal or the final show directly, and look at the scene after a
 * measured stretch of game time. Several checks therefore depend on timing as well as on the
 * outcome.
 */
#include "engine/particles/ParticleSystem.h"
#include "episodes/EpisodeGame.h"
#include "episodes/framework/BaseEpisode.h"

class CastleAndCave : public EpisodeGame {
protected:
    static bool IsInState(int actionId, StateId state) {
        // Action ids count from 1 and SetItems from 0, so action 11 is read from index 10.
        return ShownEpisode().SetItems[actionId - 1]->Animator->Current().Is(state);
    }
    static bool IsBeaconOn() { return Find("Set3/Operator/Beacon").GetComponent<ParticleSystem>()->IsPlaying(); }
};

TEST_F(CastleAndCave, OrvoTakesTheGlassOnceHeHasFadedIn) {
    OpenEpisode(5, 17);
    EXPECT_TRUE(IsShown("Set2/Orvo/Hand"));
    StartReveal(18, 0.7f);
    EXPECT_TRUE(IsShown("Set3/Glass"));
    engine->StepSeconds(0.3f);
    EXPECT_FALSE(IsShown("Set3/Glass"));
}

TEST_F(CastleAndCave, TheCastleFilmPutsTheGlassBackAndSeatsOrvoFirst) {
    OpenEpisode(5, 26);
    EXPECT_FALSE(IsShown("Set3/Glass"));

    bool isOver = false;
    const double start = Time::Game();
    ShownEpisode().TriggerFinalMapAction(0, [&] { isOver = true; });
    // The loaded episode may still show this Orvo, so without waiting for it to vanish the next
    // wait could end at once.
    ASSERT_TRUE(engine->StepUntil([] { return !IsShown("Set2/Orvo"); }));
    ASSERT_TRUE(engine->StepUntil([] { return IsShown("Set2/Orvo"); }, 20));
    EXPECT_FALSE(IsShown("Set2/Orvo/Hand"));
    ASSERT_TRUE(engine->StepUntil([] { return IsShown("Set3/Orvo"); }, 20));
    EXPECT_TRUE(IsShown("Set2/Orvo/Hand"));
    EXPECT_TRUE(IsShown("Set3/Glass"));
    EXPECT_FALSE(IsShown("Set3/Bunny"));
    ASSERT_TRUE(engine->StepUntil([&] { return isOver; }, 20));
    EXPECT_NEAR(Time::Game() - start, 16.79, 0.6);  // each wait ends on a whole frame
}

TEST_F(CastleAndCave, TheFireSparksWhenItFadesIn) {
    OpenEpisode(6);
    StartReveal(1, 0.7f);
    EXPECT_FALSE(IsShown("Set1/Fire/Particles"));
    // The particles must start between 0.7 and 0.8 seconds into the reveal.
    engine->StepSeconds(0.1f);
    EXPECT_TRUE(IsShown("Set1/Fire/Particles"));
}

TEST_F(CastleAndCave, PandaAndTheDinosaurReactToLaterTasks) {
    OpenEpisode(6, 13);
    EXPECT_TRUE(IsInState(11, "PandaIdle"));
    StartReveal(14, 2);
    EXPECT_TRUE(IsInState(11, "GroupAction"));
    StartReveal(15, 2);
    EXPECT_TRUE(IsInState(15, "DinoIdle"));
    StartReveal(16, 2);
    EXPECT_FALSE(IsBeaconOn());
    StartReveal(17, 2);
    EXPECT_TRUE(IsInState(15, "DinoAction"));
    EXPECT_TRUE(IsBeaconOn());
}

TEST_F(CastleAndCave, TheCaveFilmRepeatsNeitherTheReactionsNorTheBeacon) {
    OpenEpisode(6, 16);
    EXPECT_TRUE(IsInState(11, "GroupAction"));
    StartReveal(17, 2);

    EXPECT_NEAR(PlayFinalShow(), 11.08f, 0.4f);
    EXPECT_TRUE(IsInState(15, "DinoIdle"));
    EXPECT_FALSE(IsBeaconOn());
}
