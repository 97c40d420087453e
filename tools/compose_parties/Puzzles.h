#pragma once

#include <cstdint>
#include <string>

/// The levels of the puzzle party. Each text keeps its solution in a comment: "# solution 8,0 3,1".
namespace Puzzles {

/// Returns the text of the puzzle at this position in the party's list. Throws if none is found.
std::string Compose(int position);
/// Plays the solution on the real board, with several seeds and frame lengths. Returns whether it always wins, without
/// a shuffle.
bool IsSolved(const std::string& text, int attempts);
/// Returns the number of games that tapping at random wins.
int CountRandomWins(const std::string& text, int games, uint32_t seed);

}  // namespace Puzzles
