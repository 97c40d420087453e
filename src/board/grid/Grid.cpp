/*
 * Creates the cells of the board and keeps lookups over them by column and row. The constructor
 * works in stages: all cells first, then their links, then the outermost existing rows and
 * columns. `ItemBelow` is refreshed whenever a cell's logical item changes, while the bird rows
 * stay as they were until `CacheBirdPositions` runs again.
 */
#include "board/grid/Grid.h"

#include "app/camera/CameraService.h"
#include "board/planes/PlanePriorityData.h"
#include "items/ItemBase.h"
#include "level/GamePlayArea.h"

Grid::Grid(int width, int height, const std::vector<bool>& existing, SceneObject* container)
    : Width(width),
      Height(height),
      Container(container),
      GamePlayArea(container->GetComponent<::GamePlayArea>()),
      GridOffset(container->Position()),
      _cachedBirdPositions(size_t(width), -1) {
    // The current size is the index of the next cell, which matches `Item`: with a height of 9,
    // cell (1, 0) is number 9.
    for (int x = 0; x < width; ++x)
        for (int y = 0; y < height; ++y)
            _cells.push_back(std::make_unique<Cell>(GridPoint{x, y}, *this, existing[_cells.size()]));
    // Needs a second loop, since a cell links to cells in later columns too.
    for (const auto& cell : _cells) {
        cell->InitializeCell();
        if (cell->Exist) ExistingCells.push_back(cell.get());
    }
    CalculateTopCellIndex();
}

Grid::~Grid() = default;

void Grid::Initialize() {
    const CameraService& camera = CameraService::Instance();
    // Takes the screen as centred on the world origin. A 10 by 20 screen and a container at (-4,
    // -4) give the corner (-1, -6).
    const Vec2 screen(camera.ScreenWidth, camera.ScreenHeight), corner = -screen / 2 - Container->Position().XY();
    // Cell centres lie on whole numbers, so the centre of 9 columns is 4.5 - 0.5 = 4.
    GridCenter = Vec3(float(Width) * 0.5f - 0.5f, float(Height) * 0.5f - 0.5f, 0);
    ScreenBoundsOverGrid = {corner, corner + screen};
    ParticleContainer = CreateObject("ParticleContainer", Container.Get());
}

Cell* Grid::Item(Vec2 position) const {
    // Rounding comes before the bounds check, so x = -0.4 still finds column 0, while -0.6 is
    // outside.
    const GridPoint nearest{int(std::nearbyint(position.x)), int(std::nearbyint(position.y))};
    return IsInBounds(nearest) ? Item(nearest) : nullptr;
}

std::vector<Cell*> Grid::GetRow(int y) const {
    std::vector<Cell*> row;
    for (int x = 0; x < Width; ++x) row.push_back(Item(x, y));
    return row;
}

std::vector<Cell*> Grid::GetColumn(int x) const {
    std::vector<Cell*> column;
    for (int y = 0; y < Height; ++y) column.push_back(Item(x, y));
    return column;
}

void Grid::CalculateTopCellIndex() {
    // A column or row without existing cells keeps 0, the same value as one whose outermost cell
    // is at 0.
    TopCellIndex.assign(size_t(Width), 0);
    BottomCellIndex.assign(size_t(Width), 0);
    LeftCellIndex.assign(size_t(Height), 0);
    RightCellIndex.assign(size_t(Height), 0);
    // Cells come column by column from the left, bottom to top, so the last one seen is the highest in its column and
    // the rightmost in its row.
    for (const Cell* cell : ExistingCells) {
        TopCellIndex[size_t(cell->Coordinate.x)] = cell->Coordinate.y;
        RightCellIndex[size_t(cell->Coordinate.y)] = cell->Coordinate.x;
    }
    for (auto cell = ExistingCells.rbegin(); cell != ExistingCells.rend(); ++cell) {
        BottomCellIndex[size_t((*cell)->Coordinate.x)] = (*cell)->Coordinate.y;
        LeftCellIndex[size_t((*cell)->Coordinate.y)] = (*cell)->Coordinate.x;
    }
}

void Grid::CacheItemBelowForColumn(int x) {
    SceneObject* below = nullptr;
    for (int y = 0; y < Height; ++y) {
        ItemBase* const item = Item(x, y)->LogicalItemWithoutCeilItem();
        // Items that can't fall are skipped and don't count as below either. With falling items at
        // rows 0 and 3 and a fixed one at 1, the item at 3 gets the one at 0. The lowest gets
        // null.
        if (!item || !item->ItemFall) continue;
        item->ItemFall->ItemBelow = below;
        below = item->Object();
    }
}

void Grid::InitializePlanePriorityDataGrid() {
    CacheBirdPositions();
    for (const auto& cell : _cells) cell->PlanePriorityData->Initialize();
}

void Grid::CacheBirdPositions() {
    // -1 is below every row, so a column without a bird never reports one above. With several
    // birds the highest wins, as the scan goes upwards.
    std::fill(_cachedBirdPositions.begin(), _cachedBirdPositions.end(), -1);
    for (const Cell* cell : ExistingCells) {
        const ItemBase* const item = cell->LogicalItemWithoutCeilItem();
        if (item && item->ItemType == ItemType::BirdItem)
            _cachedBirdPositions[size_t(cell->Coordinate.x)] = cell->Coordinate.y;
    }
}

void Grid::FillCubeCountsToDictionary(std::map<MatchType, int>& counts) const {
    for (const Cell* cell : ExistingCells) {
        const ItemBase* const item = cell->CurrentItem();
        // `CurrentItem` leaves out falling cubes and gives the ceil item in place of a cube it
        // covers.
        if (!item || item->ItemType != ItemType::CubeItem) continue;
        if (const auto count = counts.find(item->MatchType); count != counts.end()) ++count->second;
    }
}

void Grid::Clear() {
    ::Destroy(ParticleContainer.Get());
    OnClearOperation = true;
    for (const auto& cell : _cells) cell->Clear();  // holes too: falling items pass through them and combos lock them
    OnClearOperation = false;
}

void Grid::Destroy() {
    for (Cell* cell : ExistingCells) cell->Destroy();
}
