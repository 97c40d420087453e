#pragma once

#include <vector>

class Cell;
class Grid;
namespace Data::Level {
class LevelData;
}

/// Tests whether empty cells join an entrance of a labyrinth's board to an exit.
class PathExistenceFinder {
public:
    /// Entrances are the top cells of their columns, exits the bottom cells.
    PathExistenceFinder(const Grid& grid, const Data::Level::LevelData& level);

    std::vector<Cell*> StartCells, EndCells;
    /// What the last test reached.
    std::vector<Cell*> VisitedCells;
    /// The columns at which the last path found starts and ends.
    int StartIndex = 0, EndIndex = 0;

    bool IsPathExist();
    /// Returns the visited cell that lies nearest to an exit, or null if no entrance is open.
    Cell* FindAppropriateCellConnectedToStart() const;

private:
    bool VisitCell(Cell& cell);
};
