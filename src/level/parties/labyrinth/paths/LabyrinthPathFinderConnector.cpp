/*
 * Answers a path search over one graph that joins the board's empty cells to the tunnel places in
 * _plan. LevelChanged must come first; after it the grid is read live, so a cell emptied later
 * opens up without another call. Gates link the two areas in both directions.
 */
#include "level/parties/labyrinth/paths/LabyrinthPathFinderConnector.h"

#include "board/grid/Grid.h"

void LabyrinthPathFinderConnector::LevelChanged(const Grid& grid, std::vector<GridPoint> plan,
                                                std::vector<GridPoint> gates) {
    _grid = &grid;
    _plan = std::move(plan);
    _gates = std::move(gates);
}

std::vector<GridPoint> LabyrinthPathFinderConnector::GetNeighbours(const GridPoint& element) const {
    std::vector<GridPoint> neighbours;
    if (_grid->IsInBounds(element)) {
        for (const Cell* const cell : _grid->Item(element)->MatchNeighbors)
            if (!cell->LogicalItem()) neighbours.push_back(cell->Coordinate);
        // A gate in row 0 leads down, so (3, 0) adds (3, -1); a higher gate leads to the place
        // above it.
        if (std::ranges::count(_gates, element)) neighbours.push_back({element.x, element.y == 0 ? -1 : element.y + 1});
        return neighbours;
    }
    for (const Direction direction : DirectionExtensions::OrthogonalDirections) {
        const GridPoint next = element + DirectionExtensions::GridVector(direction);
        const bool isOpenGate = std::ranges::count(_gates, next) && !_grid->Item(next)->LogicalItem();
        if (isOpenGate || std::ranges::count(_plan, next)) neighbours.push_back(next);
    }
    return neighbours;
}

float LabyrinthPathFinderConnector::Distance(const GridPoint& from, const GridPoint& to) const {
    // From (1, 0) to (3, -2) this gives 2 + 2 = 4, the least that orthogonal steps of cost 1 can
    // add up to.
    return float(std::abs(from.x - to.x) + std::abs(from.y - to.y));
}
