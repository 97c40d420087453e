/*
 * Composes, tunes or checks the puzzle and coin levels of the parties from the command line.
 * `main` picks the levels and hands each to `Run` on all cores, which either checks the level's
 * file or writes it anew. The exit code is 0 if all went well, 1 if a check failed and 2 for wrong
 * arguments.
 */
#include <cstdio>
#include <set>

#include "compose_parties/CoinLevels.h"
#include "compose_parties/PartyLevels.h"
#include "compose_parties/Puzzles.h"
#include "level_text/LevelFiles.h"
#include "parties/coin/CoinPartyService.h"
#include "parties/puzzle/PuzzleService.h"
#include "play_levels/AllCores.h"

namespace {

constexpr int TuningGames = 30, CheckedCoinGames = 20, CheckedRandomGames = 100;
constexpr uint32_t CheckSeed = 77;  // the checks never play the games that were used for composing

// Only the replayed solution decides the result. The random wins are just printed.
bool CheckPuzzle(int levelNo, const std::string& text) {
    const bool isSolved = Puzzles::IsSolved(text, 8);
    const int wins = Puzzles::CountRandomWins(text, CheckedRandomGames, CheckSeed);
    std::printf("puzzle %3d  %s  random taps win %d of %d\n", levelNo, isSolved ? "solved" : "NOT SOLVED", wins,
                CheckedRandomGames);
    return isSolved;
}

// Passes if no game got stuck. The coins and the reached targets are just printed.
bool CheckCoinLevel(int levelNo, const std::string& text) {
    const CoinLevels::Odds odds = CoinLevels::Measure(text, CheckedCoinGames, CheckSeed + uint32_t(levelNo));
    std::printf("coin %3d  %3.0f coins  targets reached %.2f %.2f %.2f  stuck %d\n", levelNo, odds.coinsBeforeRisk,
                odds.targetReached[0], odds.targetReached[1], odds.targetReached[2], odds.stuck);
    return odds.stuck == 0;
}

/// The first level of each kind is drawn by hand, so it is never composed.
bool Run(const std::string& action, bool isPuzzle, int position, int levelNo) {
    const auto file = PartyLevels::FileOf(isPuzzle ? "Puzzle" : "Coin", levelNo);
    if (action == "check") return (isPuzzle ? CheckPuzzle : CheckCoinLevel)(levelNo, LevelFiles::Read(file));
    // Position 0 holds the level drawn by hand, so the composers count from position 1, which they
    // receive as 0.
    const bool composes = action == "compose" && position > 0;
    if (isPuzzle && composes) LevelFiles::Write(file, Puzzles::Compose(position - 1));
    // A coin level is tuned right after it is composed. With `tune`, or at position 0, the text
    // already in the file is tuned instead. Puzzles are not tuned, since their move limit is the
    // length of their solution.
    if (!isPuzzle)
        LevelFiles::Write(
            file, CoinLevels::Tune(composes ? CoinLevels::Compose(position - 1) : LevelFiles::Read(file), TuningGames));
    return true;
}

}  // namespace

int main(int count, char** arguments) {
    const std::string action = count > 2 ? arguments[1] : "", kind = count > 2 ? arguments[2] : "";
    if ((action != "compose" && action != "tune" && action != "check") || (kind != "puzzle" && kind != "coin")) {
        std::fputs("usage: compose_parties compose|tune|check puzzle|coin [LEVEL | FIRST-LAST]...\n", stderr);
        return 2;
    }
    std::set<int> chosen;
    for (int i = 3; i < count; ++i)
        for (const int levelNo : LevelFiles::ReadRange(arguments[i])) chosen.insert(levelNo);

    const bool isPuzzle = kind == "puzzle";
    const std::span<const int> levels = isPuzzle ? PuzzleService::AllLevels() : CoinPartyService::AllLevels();
    const std::vector<bool> results = OnAllCores<bool>(int(levels.size()), [&](int position) {
        const int levelNo = levels[size_t(position)];
        // Without level arguments, all levels run. A level that was not chosen counts as passed,
        // so that it doesn't change the exit code.
        return (count > 3 && !chosen.contains(levelNo)) || Run(action, isPuzzle, position, levelNo);
    });
    return size_t(std::ranges::count(results, true)) == levels.size() ? 0 : 1;
}
