#include "data/KilledPlayer.h"

TEST(KilledPlayer, LosesNothing) {
    for (unsigned i = 0; i < 10; ++i)
        EXPECT_EQ(KilledPlayer::PlayAndKill(
                      {"--gtest_also_run_disabled_tests", "--gtest_filter=KilledPlayer.DISABLED_Plays"}, i),
                  "")
            << i;
}

/// Runs in a process of its own, until that is killed.
TEST(KilledPlayer, DISABLED_Plays) { KilledPlayer::Play(); }
