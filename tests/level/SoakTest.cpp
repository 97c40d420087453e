#include "engine/core/Format.h"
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
