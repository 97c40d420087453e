/*
 * Floods the empty cells depth first from the entrances and stops at the first exit it reaches.
 * IsPathExist fills VisitedCells, and FindAppropriateCellConnectedToStart reads that list, so it
 * has to run after a test. When the test failed, the list holds whatever the entrances can reach.
 */
#include "level/parties/labyrinth/paths/PathExistenceFinder.h"

#include "board/grid/Grid.h"
#include "protocol/level/LevelData.pb.h"

PathExistenceFinder::PathExistenceFinder(const Grid& grid, const Data::Level::LevelData& level) {
    for (const int x : level.labyrinthentrances()) StartCells.push_back(grid.Item(x, grid.TopCellIndex[size_t(x)]));
    for (const int x : level.labyrinthexits()) EndCells.push_back(grid.Item(x, grid.BottomCellIndex[size_t(x)]));
}

bool PathExistenceFinder::IsPathExist() {
    VisitedCells.clear();
    // The visited cells are kept from one entrance to the next: where an earlier entrance found no
    // exit, a later one would find none either.
    const auto start = std::ranges::find_if(StartCells, [this](Cell* cell) { return VisitCell(*cell); });
    if (start == StartCells.end()) return false;
    StartIndex = (*start)->Coordinate.x;
    return true;
}

bool PathExistenceFinder::VisitCell(Cell& cell) {
    if (cell.LogicalItem() || std::ranges::count(VisitedCells, &cell)) return false;
    // An exit ends the search before it is listed, so VisitedCells never contains one.
    if (std::ranges::count(EndCells, &cell)) {
        EndIndex = cell.Coordinate.x;
        return true;
    }
    VisitedCells.push_back(&cell);
    return std::ranges::any_of(cell.MatchNeighbors, [this](Cell* neighbor) { return VisitCell(*neighbor); });
}

Cell* PathExistenceFinder::FindAppropriateCellConnectedToStart() const {
    Cell* nearest = nullptr;
    float least = 0;
    for (const Cell* const end : EndCells)
        for (Cell* const cell : VisitedCells) {
            const float distance = (cell->Coordinate - end->Coordinate).ToVec2().Length();
            // On equal distances the cell found first stays.
            if (nearest && distance >= least) continue;
            nearest = cell;
            least = distance;
        }
    return nearest;
}
