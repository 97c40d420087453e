#include "play_levels/BoardAudit.h"
#include "play_levels/HeadlessLevel.h"
#include "play_levels/RandomPlayer.h"

// Somebody who taps at any time, uses boosters, buys moves and starts over in the middle of everything finds a sound
// board whenever it rests: on each level of the game, and on as many boards that nobody would author.
class Soak : public testing::TestWithParam<uint32_t> {};

TEST_P(Soak, TheBoardNeverLocksUp) {
    for (const uint32_t seed : {GetParam() * 2, GetParam() * 2 + 1})
        EXPECT_EQ(RandomPlayer::PlayAnything(seed, 32), "");
}
INSTANTIATE_TEST_SUITE_P(Seeds, Soak, testing::Range(0u, 40u));

// Boosters, bought moves and planes included: whatever decides about the board draws from the seed alone.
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
