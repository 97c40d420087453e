#pragma once

#include <map>

#include "board/grid/Cell.h"

class GamePlayArea;

/// The board of a level: `Width` columns of `Height` cells. Lives as long as the level and survives retries.
class Grid {
public:
    /// `cells` column by column, bottom to top. Builds the neighbour links.
    Grid(int width, int height, const std::vector<bool>& existing, SceneObject* container);
    ~Grid();

    const int Width, Height;
    const Ref<SceneObject> Container;  // parent of every item, border and effect
    std::vector<Cell*> ExistingCells;  // column 0 bottom to top, then column 1...: the order of every scan
    Ref<::GamePlayArea> GamePlayArea;
    Ref<SceneObject> ParticleContainer;
    Vec3 GridCenter;            // local
    Vec3 GridOffset;            // the container's world position at the start
    Rect ScreenBoundsOverGrid;  // the visible screen in the container's units
    // True while the board is being reset, so that removals aren't game events.
    bool OnClearOperation = false;
    std::vector<int> TopCellIndex, BottomCellIndex;  // by column: highest and lowest existing row
    std::vector<int> LeftCellIndex, RightCellIndex;  // by row

    /// Called at the start of every attempt.
    void Initialize();

    Cell* Item(int x, int y) const { return _cells[size_t(x) * size_t(Height) + size_t(y)].get(); }
    Cell* Item(GridPoint coordinate) const { return Item(coordinate.x, coordinate.y); }
    /// Returns the nearest cell (halves round to even), or null outside the grid.
    Cell* Item(Vec2 position) const;
    bool IsInBounds(GridPoint c) const { return c.x >= 0 && c.x < Width && c.y >= 0 && c.y < Height; }
    bool CellExist(GridPoint coordinate) const { return IsInBounds(coordinate) && Item(coordinate)->Exist; }
    std::vector<Cell*> GetRow(int y) const;
    std::vector<Cell*> GetColumn(int x) const;

    void CalculateTopCellIndex();
    void LogicalItemSet(const Cell& cell) { CacheItemBelowForColumn(cell.Coordinate.x); }
    void CacheItemBelowForColumn(int x);
    void InitializePlanePriorityDataGrid();
    void CacheBirdPositions();
    bool IsBirdItemExistInUpperCells(GridPoint coordinate) const {
        return coordinate.y < _cachedBirdPositions[size_t(coordinate.x)];
    }
    bool IsBirdItemExistInColumn(int x) const { return _cachedBirdPositions[size_t(x)] != -1; }
    /// Counts the cubes on the board, but only for colours that are already keys of `counts`.
    void FillCubeCountsToDictionary(std::map<MatchType, int>& counts) const;

    void Clear();
    void Destroy();

private:
    std::vector<std::unique_ptr<Cell>> _cells;
    std::vector<int> _cachedBirdPositions;
};
