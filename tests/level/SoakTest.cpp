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
