#pragma once

#include <optional>
#include <random>

#include "app/util/Direction.h"

class Cell;
class Grid;
class ItemBase;
class MatchGroup;

/// Plays like somebody who looks one move ahead: takes what the goals want, prefers groups that become special items, saves
/// those until they hit something, and fires neighbours together.
class SimplePlayer {
public:
    explicit SimplePlayer(uint32_t seed) : _chance(seed) {}

    /// None when nothing can be tapped.
    std::optional<GridPoint> ChooseMove(Grid& grid);

private:
    float WorthOfMatch(const Grid& grid, const MatchGroup& group) const;
    float WorthOfSpecials(const Grid& grid, const Cell& cell, const MatchGroup* combo) const;

    std::mt19937 _chance;
};
