/*
 * Checks the level files themselves: each main level must parse, pass the game's rules, keep its
 * moves within the difficulty bounds and have a board of its own. A second test plays three levels
 * headlessly to measure how often they are won.
 */
#include "app/files/FileService.h"
#include "board/loading/LevelDataRules.h"
#include "board/loading/LevelDataService.h"
#include "engine/platform/Files.h"
#include "engine/test/TestEngine.h"
#include "engine/util/Format.h"
#include "play_levels/Difficulty.h"
#include "play_levels/HeadlessLevel.h"
#include "play_levels/Trial.h"
#include "protocol/level/LevelData.pb.h"

// The game would hide a missing or refused level behind the fallback level.
TEST(ShippedLevels, AreAllThereAndAcceptedByTheGame) {
    TestEngine engine;
    std::map<std::string, int> levelWithBoard;
    for (int levelNo = 1; levelNo <= LevelDataService::LastLevel; ++levelNo) {
        SCOPED_TRACE(levelNo);
        const auto bytes = Files::Read(Format("{0}/Level{1:D3}.tessar", FileService::MainLevelsFolder(), levelNo));
        Data::Level::LevelData level;
        ASSERT_TRUE(bytes && level.ParseFromString(*bytes));
        EXPECT_EQ(LevelDataRules::FindFault(level), "");
        EXPECT_GE(level.move(), Difficulty::LeastMoves);
        EXPECT_LE(level.move(), Difficulty::MostMoves(levelNo));

        std::string board;
        for (const auto& column : level.columndata())
            for (const auto& cell : column.celldata()) board += cell.SerializeAsString() + ',';
        // emplace keeps the first entry for a board. If level 40 repeats the board of level 12, it
        // returns 12, which differs from 40 and fails.
        EXPECT_EQ(levelWithBoard.emplace(board, levelNo).first->second, levelNo) << "two levels have the same board";
    }
}

TEST(ShippedLevels, GiveNewPlayersAChanceOnTheFirstHardOnes) {
    Trial all;
    for (const int levelNo : {20, 25, 30}) {
        const auto level = HeadlessLevel::ReadFile(levelNo);
        all.Add(Trial::Play(*level, level->move(), 10, 1, Difficulty::ExperienceAt(levelNo)));
    }
    // The rate is pooled over the three levels, so one may fall below 0.3 if the others make up
    // for it.
    EXPECT_GT(all.WinRate(), 0.3);
}
