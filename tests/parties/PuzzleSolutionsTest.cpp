/*
 * Reads the solution file of each puzzle level and expects it to win, with the levels dealt out
 * over five parametrised tests.
 */
#include <fstream>

#include "compose_parties/PartyLevels.h"
#include "compose_parties/Puzzles.h"
#include "parties/puzzle/PuzzleService.h"

static constexpr int ShareCount = 5;  // so that the puzzles are played side by side

class PuzzleSolutions : public testing::TestWithParam<int> {};

TEST_P(PuzzleSolutions, WinOnTheRealBoard) {
    const std::span<const int> levels = PuzzleService::AllLevels();
    // Share 2 takes the indexes 2, 7, 12 and so on, so the five shares together cover each level
    // once.
    for (size_t i = GetParam(); i < levels.size(); i += ShareCount) {
        std::ifstream file(PartyLevels::FileOf("Puzzle", levels[i]));
        EXPECT_TRUE(Puzzles::IsSolved(std::string(std::istreambuf_iterator<char>(file), {}), 1)) << levels[i];
    }
}

INSTANTIATE_TEST_SUITE_P(Shares, PuzzleSolutions, testing::Range(0, ShareCount));
