/*
 * Picks landing cells near the top of the board, spawns a pooled bird for each one and moves the
 * registered birds on every update. GenerateBirds does not touch the bird list; birds enter and
 * leave it through Register and Deregister. That list is the shared state: a listed bird's target
 * cell counts as taken, so the searches do not give one cell to two birds. The remaining queries
 * look for another cell or for a cube above one.
 */
#include "board/obstacles/BirdHouseItemControllerService.h"

#include "app/random/RandomService.h"
#include "app/resources/ResourcesService.h"
#include "board/Level.h"
#include "board/grid/Grid.h"
#include "items/ItemBase.h"
#include "items/obstacles/birds/BirdHouseThrowSubItem.h"

// False for null, so callers may pass whatever an empty cell returns.
static bool IsCube(const ItemBase* item) { return item && item->ItemType == ItemType::CubeItem; }

void BirdHouseItemControllerService::Register(BirdHouseThrowSubItem& bird) { _birdItems.push_back(&bird); }
void BirdHouseItemControllerService::Deregister(BirdHouseThrowSubItem& bird) {
    std::erase(_birdItems, Ref<BirdHouseThrowSubItem>(&bird));
}

// Pairs the nth position with the nth target. Surplus positions get no bird: with three positions
// and two eligible cells, only two birds are spawned.
void BirdHouseItemControllerService::GenerateBirds(const std::vector<Vec3>& birdPositions, Vec3 housePosition) {
    const auto bird = ResourcesService::Instance().GetTemplate<BirdHouseThrowSubItem>("SubItems/BirdHouseThrowSubItem");
    const auto targets = GetEligibleCells();
    for (size_t i = 0; i < std::min(targets.size(), birdPositions.size()); ++i) {
        BirdHouseThrowSubItem* const flying = PoolingExtensions::Spawn(bird, Level::Instance().Grid->Container.Get());
        if (flying)
            flying->Initialize(housePosition + birdPositions[i], *targets[i].Cell,
                               ++_lastGivenSorting);  // later birds are drawn on top
    }
}

void BirdHouseItemControllerService::Update() {
    // The size is checked again inside the loop because one update may remove several birds and
    // leave the index past the end.
    for (size_t i = _birdItems.size(); i-- > 0;)  // backwards, since a landing bird removes itself
        if (i < _birdItems.size() && _birdItems[i]) _birdItems[i]->UpdatePosition(Time::Delta());
}

void BirdHouseItemControllerService::Reset() {
    // The list is emptied before recycling, so a bird that deregisters itself meanwhile does not
    // change the vector being walked.
    for (const Ref<BirdHouseThrowSubItem>& bird : std::exchange(_birdItems, {}))
        if (bird) PoolingExtensions::Recycle(*bird);
}

// ---- targets ----

bool BirdHouseItemControllerService::IsTargetForOtherBirds(const Cell& cell,
                                                           const BirdHouseThrowSubItem* asking) const {
    // With a null `asking`, every listed bird counts.
    return std::any_of(_birdItems.begin(), _birdItems.end(), [&](const Ref<BirdHouseThrowSubItem>& bird) {
        return bird && bird.Get() != asking && bird->TargetCell() == &cell;
    });
}

bool BirdHouseItemControllerService::IsCellAvailable(const Cell& cell) const {
    const ItemBase* const item = cell.LogicalItem();
    return cell.Exist && (!item || IsCube(item)) && !cell.Reserved && !IsTargetForOtherBirds(cell);
}

// Works down row by row until three cells are found, so a lower row is used only if those above
// offer too few. With two candidates in the first row and four in the second, it takes both of the
// first and one of the second.
std::vector<GeneratorTarget> BirdHouseItemControllerService::GetEligibleCells() const {
    const Grid& grid = *Level::Instance().Grid;
    std::vector<GeneratorTarget> chosen;
    for (int row = 0; row < grid.Height && chosen.size() < BirdCount; ++row) {
        std::vector<GeneratorTarget> candidates;
        for (int x = 0; x < grid.Width; ++x) {
            // Rows are counted from each column's own top cell, so row 0 may lie at different
            // heights. A top index of 8 gives y = 6 in row 2; a column that has run out of cells
            // gives a negative y and is skipped.
            const int y = grid.TopCellIndex[size_t(x)] - row;
            if (y < 0) continue;
            Cell* const cell = grid.Item(x, y);
            if (IsCellAvailable(*cell)) candidates.push_back({cell, cell->PhysicalItem() ? 2 : 1});
        }
        // The shuffle must come before the stable sort: the sort puts cells with a physical item
        // first and keeps the random order among equals.
        RandomService::Instance().Shuffle(candidates);
        std::stable_sort(candidates.begin(), candidates.end(),
                         [](const GeneratorTarget& a, const GeneratorTarget& b) { return a.Priority > b.Priority; });
        // The loop condition keeps `chosen` below BirdCount here, so the unsigned subtraction
        // cannot wrap around.
        candidates.resize(std::min(candidates.size(), BirdCount - chosen.size()));
        chosen.insert(chosen.end(), candidates.begin(), candidates.end());
    }
    // GenerateBirds matches by index, so this order decides which bird flies where. Cells of one
    // column stay in top-down order.
    std::stable_sort(chosen.begin(), chosen.end(), [](const GeneratorTarget& a, const GeneratorTarget& b) {
        return a.Cell->Coordinate.x < b.Cell->Coordinate.x;
    });
    return chosen;
}

Cell* BirdHouseItemControllerService::GetNearestEligibleCell(const Cell& cell,
                                                             const BirdHouseThrowSubItem* asking) const {
    // The column distance decides first: a free cell in a nearer column beats any in a farther
    // one, and at equal distance the column with the larger x is tried first. Columns off the
    // board simply yield null.
    for (int distance = 0; distance < cell.Grid.Width; ++distance)
        for (const int x : {cell.Coordinate.x + distance, cell.Coordinate.x - distance})
            if (Cell* const found = GetNearestEligibleCellInColumn(cell.FixedPosition, cell.Grid, x, asking))
                return found;
    return nullptr;
}

Cell* BirdHouseItemControllerService::GetNearestEligibleCellInColumn(Vec3 center, const Grid& grid, int x,
                                                                     const BirdHouseThrowSubItem* asking) const {
    if (x < 0 || x >= grid.Width) return nullptr;
    Cell* nearest = nullptr;
    float least = 0;
    for (int y = 0; y < grid.Height; ++y) {
        Cell* const cell = grid.Item(x, y);
        const ItemBase* const item = cell->LogicalItem();
        if (!cell->Exist || cell->Reserved || (item && (!IsCube(item) || item->Reserved())) ||
            IsTargetForOtherBirds(*cell, asking))
            continue;
        // A cube is measured where it is now, which may differ from its cell while it falls; an
        // empty cell is measured at its own position.
        const float distance = std::abs((item ? item->GetLocalPosition().y : cell->FixedPosition.y) - center.y);
        // `least` means nothing until `nearest` is set. Distances of 2, 1, 1, 2 from the bottom up
        // select the third cell.
        if (nearest && distance > least) continue;  // on a tie the higher cell wins
        nearest = cell;
        least = distance;
    }
    return nearest;
}

ItemBase* BirdHouseItemControllerService::FindUpperCubeInCreationRange(const Cell& cell,
                                                                       const BirdHouseThrowSubItem* asking) const {
    const float height = cell.FixedPosition.y;
    for (const Cell* above = &cell; above; above = above->ClimbNeighbor) {
        ItemBase* const item = above->LogicalItem();
        if (!item || IsTargetForOtherBirds(*above, asking)) continue;
        const float distance = item->GetLocalPosition().y - height;
        // The first item in range ends the search even if it is not a cube, so a cube behind an
        // obstacle is not returned. For a cell at height 4, an item at 5.2 is in range and one at
        // 5.5 is not.
        if (distance > 0 && distance < CreationPositionThreshold) return IsCube(item) ? item : nullptr;
    }
    return nullptr;
}

ItemBase* BirdHouseItemControllerService::FindUpperPhysicalCube(const Cell& cell, Vec3 position) const {
    for (const Cell* const above : cell.Grid.GetColumn(cell.Coordinate.x)) {
        ItemBase* const item = above->Exist ? above->LogicalItem() : nullptr;
        if (IsCube(item) && item->GetLocalPosition().y > position.y) return item;
    }
    return nullptr;
}
