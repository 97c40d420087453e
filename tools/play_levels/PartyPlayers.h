#pragma once

#include <optional>
#include <random>

#include "app/levels/MatchType.h"
#include "app/util/Direction.h"

/// The simple player of reflex levels. Returns a cell of a group of that colour on the running board, or of any other
/// group if there is none; nullopt if nothing can be tapped.
std::optional<GridPoint> ChooseReflexMove(MatchType color);

/// The simple player of labyrinths. It digs on from the tunnel it has, and takes the group that seems to reach nearest
/// to an exit. It doesn't look beyond that group.
class LabyrinthPlayer {
public:
    explicit LabyrinthPlayer(uint32_t seed) : _chance(seed) {}

    /// For the running board. Returns nullopt if the tunnel is through, or if nothing can be tapped.
    std::optional<GridPoint> ChooseMove();

private:
    std::mt19937 _chance;
};
