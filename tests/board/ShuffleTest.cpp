/*
 * Checks that a shuffle leaves a match, moves nothing but cubes and releases its lock, also when
 * it is cut short. The tests call `TryShuffle` themselves, because `TestLevel` holds back the
 * automatic shuffles by default.
 */
#include "app/ReadLog.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/TestLevel.h"
#include "board/grid/Grid.h"
#include "board/match/MatchService.h"
#include "items/ItemBase.h"

static std::string Sorted(std::string picture) {
    std::sort(picture.begin(), picture.end());
    return picture;
}

/// Only cubes change places; all other items stay.
TEST(Shuffles, AlwaysLeaveAMatch) {
    const std::string before = "rgb#/cRyc/bgrg";
    for (const bool animated : {false, true})
        for (const uint32_t seed : {1, 2, 3}) {
            SCOPED_TRACE(testing::Message() << animated << " " << seed);
            TestLevel level(before, {.seed = seed});
            // `before` has no two equal cubes side by side, so the match found afterwards comes
            // from the shuffle.
            ASSERT_TRUE(level.Level().GameManager->TryShuffle(animated));
            level.RunUntilSettled();
            EXPECT_TRUE(MatchService::Instance().IsAnyCubeMatchExist());
            const std::string after = level.Picture();
            EXPECT_EQ(Sorted(after), Sorted(before));
            // Position 3 is the hole at the end of the top row, 5 and 8 are the two `c`, and 6 is
            // the rocket.
            EXPECT_EQ(after.substr(3, 4), "#/cR");
            EXPECT_EQ(after[8], 'c');
        }
}

/// If all cubes differ, one takes the colour of its neighbour.
TEST(Shuffles, MakeAPairWhereThereIsNone) {
    for (const bool animated : {false, true})
        for (const char* const board : {"yb/gp", "y/b/g", "ybg"}) {
            SCOPED_TRACE(testing::Message() << animated << " " << board);
            TestLevel level(board);
            ASSERT_TRUE(level.Level().GameManager->TryShuffle(animated));
            level.RunUntilSettled();
            EXPECT_TRUE(MatchService::Instance().IsAnyCubeMatchExist()) << level.Picture();
            const std::string after = level.Picture();
            // One colour disappears: `yb/gp` has five different characters with the slash, and
            // four must remain.
            EXPECT_EQ(std::set<char>(after.begin(), after.end()).size(),
                      std::set<char>(board, board + std::strlen(board)).size() - 1)
                << after;
        }
}

TEST(Shuffles, NeedTwoCubesSideBySide) {
    TestLevel level("r#/#r");
    // The cubes touch only at a corner, so no pair can be made. Three attempts must fail without
    // holding the lock, and the reason is logged once.
    for (int i = 0; i < 3; ++i) EXPECT_FALSE(level.Level().GameManager->TryShuffle(true));
    EXPECT_FALSE(StateService::Instance().LogicLock.IsLocked());
    EXPECT_EQ(ReadLog("no available neighbor cells").size(), 1u);
}

/// Whenever the next shuffle or a retry interrupts it, no cube is left over or missing and no lock stays held.
TEST(Shuffles, CanBeInterrupted) {
    TestLevel level("y/b/g/p");
    GameManager& game = *level.Level().GameManager;
    // Interrupts at every third frame from 0 to 75.
    for (int frames = 0; frames < 76; frames += 3)
        for (const bool byAnother : {false, true}) {
            SCOPED_TRACE(testing::Message() << frames << " " << byAnother);
            ASSERT_TRUE(game.TryShuffle(true));
            level.Step(frames);
            if (byAnother)
                ASSERT_TRUE(game.TryShuffle(true));
            else
                level.Retry();
            // A count of 2 would mean that the interrupted shuffle had kept its lock.
            EXPECT_EQ(StateService::Instance().LogicLock.Count(), byAnother ? 1 : 0);
            level.RunUntilSettled();
            ASSERT_EQ(level.Grid().Container->GetComponentsBelow<ItemBase>().size(), 4u);
            ASSERT_EQ(level.Picture().find('.'), std::string::npos) << level.Picture();
            // Brings back four different cubes for the next round.
            level.Retry();
        }
}
