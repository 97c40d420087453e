#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "episodes/EpisodeGame.h"
#include "episodes/framework/BaseEpisode.h"
#include "episodes/tasks/StarTaskMigrateUtil.h"
#include "episodes/tasks/StarTaskService.h"

class TreasureAndWest : public EpisodeGame {
protected:
    static bool IsPlaying(const std::string& path) {
        return IsShown(path) && Find(path).GetComponent<ParticleSystem>()->IsPlaying();
    }
    static float TimeOf(const std::string& path) {
        return Find(path).GetComponent<Animator>()->Current().normalizedTime;
    }
};

TEST_F(TreasureAndWest, TheVoyageShowsItsEffectsAndOneWheelAfterALoad) {
    const std::pair<const char*, int> effects[] = {{"Set2/Afloat/BowWave", 6},
                                                   {"Set2/Afloat/OarSplash", 7},
                                                   {"Set2/Afloat/Bubbles", 8},
                                                   {"Set3/Afloat/Gunner/DeckFire", 11},
                                                   {"Set4/Chest/Sparkle", 16}};
    OpenEpisode(3);
    for (const int doneCount : {5, 6, 7, 8, 11, 16}) {
        SCOPED_TRACE(Format("{0} tasks", doneCount));
        Reload(doneCount);
        for (const auto& [path, task] : effects) EXPECT_EQ(IsPlaying(path), doneCount >= task) << path;
        EXPECT_EQ(IsShown("Set2/Afloat/Boat/Vessel/Wheel"), doneCount == 6 || doneCount == 7);
        EXPECT_EQ(IsShown("Set2/Afloat/Helmsman/Wheel"), doneCount >= 8);
    }
}

TEST_F(TreasureAndWest, OrvoTakesTheWheelAtOnceAndTheBubblesWaitForHim) {
    OpenEpisode(3, 7);
    StartReveal(8, 0.3f);
    EXPECT_FALSE(IsShown("Set2/Afloat/Boat/Vessel/Wheel"));
    EXPECT_TRUE(IsShown("Set2/Afloat/Helmsman/Wheel"));
    EXPECT_FALSE(IsPlaying("Set2/Afloat/Bubbles"));
    engine->StepSeconds(0.7f);
    EXPECT_TRUE(IsPlaying("Set2/Afloat/Bubbles"));
}

TEST_F(TreasureAndWest, BullFiresOnlyAfterHisReveal) {
    OpenEpisode(4, 4);
    StartReveal(5, 0.7f);
    EXPECT_FALSE(IsPlaying("Set1/Bull/Shot"));
    EXPECT_TRUE(engine->StepUntil([] { return IsPlaying("Set1/Bull/Shot"); }, 1));
}

TEST_F(TreasureAndWest, TheSaloonDoorsSwingOnceTheSheriffIsIn) {
    const auto expectDoors = [](bool areSwinging) {
        EXPECT_EQ(IsShown("Set2/AnimationDoors"), areSwinging);
        EXPECT_EQ(IsShown("Set2/BackgroundDoors"), !areSwinging);
    };
    OpenEpisode(4, 10);
    StartReveal(11, 0.7f);
    expectDoors(false);
    engine->StepSeconds(0.3f);
    expectDoors(true);

    Reload(11);
    ShownEpisode().ShowSet(2);
    expectDoors(true);
}

TEST_F(TreasureAndWest, BullTugsInStepWithTheBall) {
    OpenEpisode(4, 14);
    engine->StepSeconds(0.8f);
    StartReveal(15, 1);
    EXPECT_NEAR(std::remainder(TimeOf("Set3/Bull") - TimeOf("Set3/Crow"), 1.0f), 0, 0.02f);
}

TEST_F(TreasureAndWest, TheWesternStartsFromClearedSetsAndLastsElevenSeconds) {
    OpenEpisode(4, 14);
    bool isOver = false;
    const double start = Time::Game();
    ShownEpisode().TriggerFinalMapAction(0, [&] { isOver = true; });
    engine->Step(2);
    EXPECT_FALSE(Find("Set1/Bull/Shot").IsActive());
    EXPECT_FALSE(Find("Set2/AnimationDoors").IsActive());
    ASSERT_TRUE(engine->StepUntil([&] { return isOver; }, 20));
    EXPECT_NEAR(Time::Game() - start, 10.88, 0.35);  // each wait ends on a whole frame
}

/// The western's sets stand in one place, so a button that came early would appear in the middle of the wrong set.
TEST_F(TreasureAndWest, TheNextSetsButtonWaitsUntilTheFinishedSetIsGone) {
    OpenHome(120);
    for (const int step : {5, 11}) {
        SCOPED_TRACE(Format("step {0}", step));
        const StarTaskList tasks = StarTaskMigrateUtil::GetOrderOfPlay(4);
        const StarActionData &last = *tasks.at(size_t(step - 1)), &next = *tasks.at(size_t(step));
        ASSERT_TRUE(last.LeadsToNextSet());
        StoreEpisodeProgress(4, step - 1, last.StarAmount + next.StarAmount);
        RestartAtHome();

        const std::string finishedSet = Format("Set{0}", last.SetNo), button = Format("Task{0}", next.ActionId);
        ASSERT_TRUE(IsShown(finishedSet));
        const auto framesTogether = std::make_shared<int>();
        ScopeManager::MainSceneScope()->CreateTask([=]() -> Routine {
            while (IsShown(finishedSet)) {
                if (IsShown(button)) ++*framesTogether;
                co_await NextFrame();
            }
        });
        ASSERT_NO_FATAL_FAILURE(step == 5 ? BuyOnMap(last.ActionId) : BuyInDialog());
        ASSERT_NO_FATAL_FAILURE(FinishClaim(last));
        EXPECT_EQ(*framesTogether, 0);
        EXPECT_FALSE(IsShown(finishedSet));
        EXPECT_TRUE(engine->StepUntil([&] { return IsShown(button); }));
    }
}
