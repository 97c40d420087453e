#include "board/TestLevel.h"
#include "items/ItemBase.h"
#include "play_levels/BoardAudit.h"
#include "play_levels/HeadlessLevel.h"
#include "play_levels/RandomPlayer.h"

// A random player taps at any time, uses boosters, buys moves and retries in mid-move. The board must be consistent
// whenever it rests, on every level of the game and on as many random boards.
class Soak : public testing::TestWithParam<uint32_t> {};

TEST_P(Soak, TheBoardNeverLocksUp) {
    for (const uint32_t seed : {GetParam() * 2, GetParam() * 2 + 1})
        EXPECT_EQ(RandomPlayer::PlayAnything(seed, 32), "");
}
INSTANTIATE_TEST_SUITE_P(Seeds, Soak, testing::Range(0u, 40u));

TEST(BoardAudit, FindsCellsThatShouldNotBeEmpty) {
    TestLevel level("gc/r./b.", {.refill = {"p"}});
    const auto faults = [&] {
        const std::string all = BoardAudit::FindFaults(level.Grid());
        return all.substr(std::min(all.find("cell"), all.size()));  // the win lock is held in these levels
    };
    EXPECT_EQ(faults(), "");
    level.ItemAt(0, 0)->Remove();
    EXPECT_EQ(faults(), "cell (0, 0) is empty, although CubeItem could fall\n");
    level.RunUntilSettled();
    EXPECT_EQ(faults(), "");
    level.ItemAt(0, 2)->Remove();
    EXPECT_EQ(faults(), "");  // the refill is used up
    level.Retry();
    level.ItemAt(0, 2)->Remove();
    EXPECT_EQ(faults(), "cell (0, 2) is empty, although the refill could enter\n");
}

// Everything that affects the board depends on the seed alone, including boosters, bought moves and planes.
TEST(Replay, RepeatsALongGameFrameForFrame) {
    const auto play = [](uint32_t seed) {
        std::vector<uint64_t> frames;
        HeadlessLevel level(34, seed);
        level.OnFrame = [&] { frames.push_back(BoardAudit::Checksum(level.Grid())); };
        EXPECT_EQ(RandomPlayer(level, 1).Play(150), "");
        return frames;
    };
    const auto first = play(1);
    EXPECT_GT(first.size(), 3000u);
    EXPECT_TRUE(play(1) == first);
    EXPECT_FALSE(play(2) == first);
}
