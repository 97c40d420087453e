/*
 * Tests how LevelDataService finds, checks and adjusts the file of a selected level, and what is
 * left selected when that fails. The tests run without a board: they start a TestEngine, open the
 * scopes the services live in and write encoded levels into the folder for A/B test levels, where
 * the service picks them up. Outcomes are read from the selected data, the mode of
 * LevelStrategyService and the log.
 */
#include "board/loading/LevelDataService.h"

#include "app/ReadLog.h"
#include "app/files/FileService.h"
#include "board/MakeLevel.h"
#include "board/goals/GoalType.h"
#include "engine/test/TestEngine.h"
#include "level/strategies/LevelStrategyService.h"
#include "protocol/MessageCodec.h"

// Has to run after the TestEngine is created and before the first Instance() call. The scopes are
// opened from the widest to the narrowest.
static void OpenScopes() {
    for (const auto scope :
         {ServiceScopeEnum::ApplicationScope, ServiceScopeEnum::GeneralDataScope, ServiceScopeEnum::UserDataScope})
        ScopeManager::CreateScope(scope);
}

TEST(LevelDataService, ReadsALevelOnceAndAdjustsIt) {
    TestEngine engine;
    OpenScopes();
    LevelDataService& levels = LevelDataService::Instance();
    auto level = MakeSmallLevel();
    // Three values that must not be taken over as they are: the negative amount is to become 5,
    // the number 1234 gives way to the requested 7, and the difficulty is to reach the service's
    // own field.
    level.mutable_goaldata(0)->set_amount(-5);
    level.set_leveldifficulty(LevelDifficulty::Hard);
    level.set_levelno(1234);
    // The name holds the level number padded to three digits, so this is the file for level 7.
    Files::Write(FileService::AbTestLevelsParentDirectory() + "/AbTestLevels1/Level007.tessar",
                 Protocol::Encode(level));
    FileService::Instance().TryLoadAbTestLevels(true);

    ASSERT_TRUE(levels.SetSelectedLevel(7, LevelType::Main));
    const auto data = levels.SelectedLevelData();
    EXPECT_EQ(data->goaldata(0).amount(), 5);
    EXPECT_EQ(data->levelno(), 7);
    EXPECT_EQ(levels.SelectedLevelInfo(), "Level 7");
    EXPECT_EQ(levels.LevelDifficulty, LevelDifficulty::Hard);
    EXPECT_FALSE(levels.IsSelectedLevelTypeParty());

    // Selecting the same level again returns the same data object without reading the file anew; a
    // different third argument makes the service load it again.
    ASSERT_TRUE(levels.SetSelectedLevel(7, LevelType::Main));
    EXPECT_EQ(levels.SelectedLevelData(), data);
    ASSERT_TRUE(levels.SetSelectedLevel(7, LevelType::Main, 1));
    EXPECT_NE(levels.SelectedLevelData(), data);

    // Clearing resets the data, the number and the mode together, so no part of the old selection
    // lingers.
    levels.ClearSelectedLevel();
    EXPECT_EQ(levels.SelectedLevelData(), nullptr);
    EXPECT_EQ(levels.LevelNo, 0);
    EXPECT_EQ(LevelStrategyService::Instance().GetMode(), "Unknown");
}

TEST(LevelDataService, KeepsTheOldSelectionWhenNoFileCanBeRead) {
    // With this data folder there is no level file to be found. Nothing was selected before, so
    // the old selection that must remain is the empty one.
    TestEngine engine({.dataFolder = "/nowhere"});
    OpenScopes();
    EXPECT_FALSE(LevelDataService::Instance().SetSelectedLevel(7, LevelType::Main));
    EXPECT_EQ(LevelDataService::Instance().SelectedLevelData(), nullptr);
    EXPECT_EQ(LevelStrategyService::Instance().GetMode(), "Unknown");
    EXPECT_EQ(ReadLog("Error | Level"), std::vector<std::string>{"Error | Level: No file for level 7 of type 0"});
}

TEST(LevelDataService, RefusesLevelsThatTheirModeCannotPlay) {
    struct Case {
        int levelType, seconds, goalType;  // no file if the goal is 0
        const char* fault;
        // Adds an entrance above column 0, so that the check gets as far as the missing exit.
        bool hasEntrance = false;
    };
    // The small level has neither entrance nor exit, so the case "no entrance" also shows that
    // entrances are checked first. The first case is the one that can be played.
    const Case cases[] = {
        {LevelType::Rescue, 60, GoalType::TotemGoal, ""},
        {LevelType::Rescue, 0, GoalType::TotemGoal, "no duration"},
        {LevelType::Rescue, 60, GoalType::KeyGoal, "no goal of its theme's item"},
        {LevelType::Rescue, 0, 0, "no valid file"},
        {LevelType::Reflex, 0, 0, "no valid file"},
        {LevelType::Reflex, 0, GoalType::KeyGoal, "no countdown"},
        {LevelType::Labyrinth, 0, 0, "no valid file"},
        {LevelType::Labyrinth, 0, GoalType::KeyGoal, "no entrance"},
        {LevelType::Labyrinth, 0, GoalType::KeyGoal, "no exit", true},
    };
    constexpr int levelNo = 5000;  // no such file is shipped
    for (const Case& c : cases) {
        // A new engine per case keeps files, selection and log of earlier cases out of this one.
        TestEngine engine;
        OpenScopes();
        // Each mode names its files differently, so the name comes from the strategy of the level
        // type.
        const std::string name = LevelStrategyService::Instance().GetStrategy(c.levelType)->GetLevelName(levelNo);
        auto level = MakeSmallLevel();
        level.set_rescuelevelduration(c.seconds);
        if (c.hasEntrance) level.add_labyrinthentrances(0);
        level.mutable_goaldata(0)->set_goaltype(c.goalType);
        FileService::Instance().TryLoadAbTestLevels(true);
        if (c.goalType)
            Files::Write(FileService::AbTestLevelsParentDirectory() + "/AbTestLevels1/" + name,
                         Protocol::Encode(level));

        // An empty fault is a string whose first character is the terminating zero, so !*c.fault
        // is true exactly when the selection should succeed.
        EXPECT_EQ(LevelDataService::Instance().SetSelectedLevel(levelNo, c.levelType), !*c.fault) << c.fault;
        if (!*c.fault) continue;
        EXPECT_EQ(LevelDataService::Instance().SelectedLevelData(), nullptr);
        // The comparison with a one-element list also proves that a refusal is logged once.
        EXPECT_EQ(ReadLog("Error | Level"), std::vector{"Error | Level: " + name + " can't be played: " + c.fault});
    }
}
