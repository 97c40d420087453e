#include "engine/render/SpriteRenderer.h"
#include "episodes/EpisodeGame.h"
#include "episodes/framework/BaseEpisode.h"

using RomanceEpisodes = EpisodeGame;

TEST_F(RomanceEpisodes, TheDrivingFilmLightsTheTerraceAndLeavesOutTheSpeedLines) {
    OpenEpisode(8, 6);
    const SpriteRenderer& spotlight = *Find("Set2/Spotlight").GetComponent<SpriteRenderer>();
    EXPECT_TRUE(IsShown("Set1/Speed"));
    EXPECT_FALSE(spotlight.IsEnabled());

    PlayFinalShow();
    EXPECT_FALSE(IsShown("Set1/Speed"));
    EXPECT_TRUE(IsShown("Set1/Palms"));
    EXPECT_TRUE(spotlight.IsEnabled());
    EXPECT_FLOAT_EQ(spotlight.Alpha(), 1);
}

TEST_F(RomanceEpisodes, TheLastRingShinesOnceItsBearerHasFadedIn) {
    const std::string shine = "Set4/Suitor/Shine";
    OpenEpisode(7, 11);
    StartReveal(12, 0.8f);  // halfway through the fade
    EXPECT_TRUE(IsShown("Set4/Suitor/Ring"));
    EXPECT_FALSE(IsShown(shine));
    engine->StepSeconds(0.1f);
    EXPECT_TRUE(IsShown(shine));
    EXPECT_FLOAT_EQ(Find(shine).GetComponent<SpriteRenderer>()->Alpha(), 1);
}

TEST_F(RomanceEpisodes, TheLoversFilmGivesWombatHisArmsBackUntilThePrincessClingsOn) {
    const std::string arm = "Set3/Swing/Suitor/Wombat/Figure/Hips/Body/ShoulderL";
    OpenEpisode(7, 9);
    EXPECT_FALSE(IsShown(arm));

    ShownEpisode().TriggerFinalMapAction(0, [] {});
    ASSERT_TRUE(engine->StepUntil([&] { return IsShown(arm); }, 20));
    EXPECT_FALSE(IsShown("Set3/Swing/Princess"));
    ASSERT_TRUE(engine->StepUntil([&] { return !IsShown(arm); }, 20));
    EXPECT_TRUE(IsShown("Set3/Swing/Princess"));
}
