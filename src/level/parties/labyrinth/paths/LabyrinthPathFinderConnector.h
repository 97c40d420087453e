#pragma once

#include "app/util/Direction.h"
#include "level/parties/labyrinth/paths/PathFinder.h"

class Grid;

/// Where the mole can walk: the empty cells, and the tunnels outside the board, which join it only at its gates.
class LabyrinthPathFinderConnector final : public IPathMapConnector<GridPoint> {
public:
    /// Call it for every new board; the grid must outlive the searches.
    void LevelChanged(const Grid& grid, std::vector<GridPoint> plan, std::vector<GridPoint> gates);

    std::vector<GridPoint> GetNeighbours(const GridPoint& element) const override;
    float Distance(const GridPoint& from, const GridPoint& to) const override;

private:
    const Grid* _grid = nullptr;
    std::vector<GridPoint> _plan, _gates;
};
