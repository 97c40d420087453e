#pragma once

#include <optional>
#include <random>

#include "app/util/Direction.h"

class Cell;
class Grid;
class MatchGroup;

/// Plays like somebody who plans two moves: takes what the goals want or what brings it within reach, prefers groups
/// that become special items, saves those until they hit something, and fires neighbours together. A beginner overlooks
/// half of the possible moves, plans only one and fires special items at once.
class SimplePlayer {
public:
    /// The experience goes from 0, a beginner, to 1.
    explicit SimplePlayer(uint32_t seed, float experience = 1) : _experience(experience), _chance(seed) {}

    /// Returns nullopt if nothing can be tapped.
    std::optional<GridPoint> ChooseMove(const Grid& grid);

private:
    const float _experience;
    std::mt19937 _chance;
};
