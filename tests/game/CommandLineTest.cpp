/*
 * Checks what the command line parser accepts, what it refuses and with which message. Most tests
 * only look at the object that Parse returns; the last one hands its levels to a StudioGame and
 * runs that until the home scene exists.
 */
#include "game/CommandLine.h"

#include "app/scene/SceneManager.h"
#include "data/inventory/InventoryService.h"
#include "data/stores/UserPropertiesDao.h"
#include "engine/platform/Files.h"
#include "engine/test/TestEngine.h"
#include "game/StudioGame.h"

static CommandLine Parse(const std::vector<std::string_view>& arguments) { return CommandLine::Parse(arguments); }

TEST(CommandLine, SaysWhatIsWrong) {
    const std::pair<std::vector<std::string_view>, const char*> cases[] = {
        {{"--bogus"}, "unknown option --bogus"},
        {{"--size", "abc"}, "--size: \"abc\" is not a size like 1080x1920"},
        {{"--size", "720x0"}, "--size: \"0\" is not a number from 100 to 8192"},
        {{"--level", "x"}, "--level: \"x\" is not a number from 1 to 1000"},
        {{"--set", "backend"}, "--set: a setting is written as name=value"},
        {{"--as-level"}, "--as-level must be followed by N"},
        {{"--data", "--offscreen"}, "--data must be followed by FOLDER"},
        {{"--render", "UI/GameQuitDialog"}, "--render must be followed by TEMPLATE PNG"},
        {{"--level", "3", "--as-level", "4"}, "--as-level: only one of --level and --as-level can be given"},
    };
    for (const auto& [arguments, error] : cases) EXPECT_EQ(Parse(arguments).error, error);
}

TEST(CommandLine, OfflineWinsOverAnAddress) {
    // The address contains a second "=", so only the first one may separate the name from the
    // value.
    EXPECT_EQ(Parse({"--set", "backend=https://a.example/?b=c"}).settings.at("backend"), "https://a.example/?b=c");
    // The later --set must not bring the address back: the entry exists but is empty.
    EXPECT_EQ(Parse({"--offline", "--set", "backend=https://a.example/"}).settings.at("backend"), "");
}

TEST(CommandLine, NeverPutsAMadeUpPlayerOverASave) {
    EXPECT_FALSE(Parse({}).NeedsTemporaryFolder());
    EXPECT_TRUE(Parse({"--level", "30"}).NeedsTemporaryFolder());

    TestEngine engine;
    const std::string folder = Files::PersistentFolder();
    const CommandLine line = Parse({"--as-level", "30", "--data", folder});
    EXPECT_EQ(line.error, "");
    EXPECT_FALSE(line.NeedsTemporaryFolder());

    Files::Write(folder + "/ud17", "save");
    // The same arguments passed above, while the folder had no ud17. Opening the folder without
    // --as-level stays allowed.
    EXPECT_NE(Parse({"--as-level", "30", "--data", folder}).error, "");
    EXPECT_EQ(Parse({"--data", folder}).error, "");
}

TEST(CommandLine, AsLevelStartsAtHomeWithTheStarsAndEarlierTutorials) {
    const CommandLine line = Parse({"--as-level", "11"});
    StudioGame game(line.firstLevel);
    game.PlayerLevel = line.playerLevel;
    // The engine keeps a pointer to the game, so the game is declared first and destroyed last.
    TestEngine engine({.game = &game});
    ASSERT_TRUE(engine.StepUntil([] { return ScopeManager::MainSceneScope() != nullptr; }));
    EXPECT_EQ(InventoryService::Instance().CurrentLevel(), 11);
    EXPECT_EQ(InventoryService::Instance().CurrentEpisodeId(), 2);
    // Ten levels lie before level 11, and 10 - 8 = 2.
    EXPECT_EQ(InventoryService::Instance().TaskStarCount(), 2);  // the first episode took eight
    EXPECT_TRUE(UserPropertiesDao::Instance().HasKey("tutorial_hammer"));
    EXPECT_FALSE(UserPropertiesDao::Instance().HasKey("tutorial_wrecking_ball"));  // this level's own
}
