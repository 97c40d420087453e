#include "play_levels/BoardAudit.h"
#include "play_levels/HeadlessLevel.h"
#include "play_levels/RandomPlayer.h"

// Somebody who taps at any time, uses boosters, buys moves and starts over in the middle of everything finds a sound board
// whenever it rests.
class Soak : public testing::TestWithParam<int> {};

TEST_P(Soak, TheBoardNeverLocksUp) {
    constexpr int movesOfALevel = 25;
    const int levelNo = GetParam();
    for (const bool isUneven : {false, true}) {
        const auto seed = uint32_t(levelNo * 2 + isUneven);
        HeadlessLevel level(levelNo, seed);
        RandomPlayer player(level, seed);
        player.HasUnevenFrames = isUneven;
        EXPECT_EQ(player.Play(movesOfALevel * 5 / 4), "") << "with seed " << seed;
    }
}
INSTANTIATE_TEST_SUITE_P(Levels, Soak, testing::Range(1, 41));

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
