#pragma once

#include <optional>
#include <random>

#include "app/util/Direction.h"

class Cell;
class Grid;
class MatchGroup;

/// Plays like somebody who plans two moves: takes what the goals want or what brings it within reach, prefers groups
/// that become special items, saves those until they hit something, and fires neighbours together.
class SimplePlayer {
public:
    explicit SimplePlayer(uint32_t seed) : _chance(seed) {}

    /// Returns nullopt if nothing can be tapped.
    std::optional<GridPoint> ChooseMove(const Grid& grid);

private:
    std::mt19937 _chance;
};
