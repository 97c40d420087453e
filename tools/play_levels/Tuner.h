#pragma once

#include <string>

#include "play_levels/Trial.h"

/// Finds the number of moves that puts a main level into its band (`Difficulty.h`). It plays as many games as it needs
/// to be sure: a few dozen for the wide band of a normal level, some hundred for the narrow ones.
namespace Tuner {

struct Result {
    int moves = 0;
    double winRate = 0;
    /// All games that were played on the way.
    Trial played;
    /// False when no allowed number of moves fits the band, or too many games got stuck: the board has to change.
    bool fits = false;
};

/// The level's number must be set. The search starts at the level's own moves. `care` multiplies the number of games.
Result Tune(const Data::Level::LevelData& level, uint32_t seed, int care = 1);

/// The level text with another number in its line of moves.
std::string WithMoves(const std::string& text, int moves);

}  // namespace Tuner
