#include "board/fall/FallAndFillManager.h"

#include <deque>

#include "board/Level.h"
#include "board/StateService.h"
#include "board/fall/LevelFillService.h"
#include "board/grid/Grid.h"
#include "board/loading/ItemBuilder.h"
#include "items/giants/GiantItem.h"
#include "level/strategies/LevelStrategyService.h"

FallAndFillManager::FallAndFillManager() : _enabled(LevelStrategyService::Instance().HasFallAndFill()) {}

void FallAndFillManager::Update() {
    if (!_enabled) return;
    CalculateFallAndFills();
    UpdateItemFalls();
}

/// Creates the column's next item, if any, far enough above the item below it.
static void Fill(Cell& target) {
    ItemBuilder& builder = ItemBuilder::Instance();
    ItemBase* const item = builder.CreateFillItemForColumn(target.Coordinate.x);
    if (!item) return;
    item->ItemFall->FallTo(target);
    Vec3 position = item->GetLocalPosition();
    position.y = builder.FillPoint();
    if (const SceneObject* const below = item->ItemFall->ItemBelow.Get();
        below && below->LocalPosition().y > builder.FillPoint() - 1)
        position.y = below->LocalPosition().y + 1 + FallAndFillManager::FillGap;
    item->SetLocalPosition(position);
}

void FallAndFillManager::CalculateFallAndFills() {
    if (StateService::Instance().FallLock.IsLocked()) return;
    Grid& grid = *Level::Instance().Grid;
    // Go from the bottom up: a cell emptied here is filled when its own row is reached, so a whole column is handled in
    // one pass.
    for (int y = 0; y < grid.Height; ++y) {
        for (int x = grid.Width - 1; x >= 0; --x) {
            Cell& target = *grid.Item(x, y);
            if (!target.Exist || target.FallLockCounter.IsLocked() || target.LogicalItemWithoutCeilItem()) continue;
            for (Cell* cell = target.ClimbNeighbor;; cell = cell->ClimbNeighbor) {
                if (!cell) {
                    Fill(target);
                    break;
                }
                if (cell->FallLockCounter.IsLocked() || cell->FallLockInclusiveCounter.IsLocked()) break;
                if (ItemBase* const item = cell->LogicalItemWithoutCeilItem()) {
                    if (item->ItemFall->CanFall(target)) item->ItemFall->FallTo(target);
                    break;
                }
            }
        }
    }
}

void FallAndFillManager::UpdateItemFalls() {
    bool falls = false;
    for (Cell* const cell : Level::Instance().Grid->ExistingCells)
        if (ItemBase* const item = cell->LogicalItemWithoutCeilItem()) falls |= item->ItemFall->UpdateFall();
    StateService::Instance().FallExist = falls;
}

/// How many cells of a column the item covers.
static int HeightOf(const ItemBase& item) {
    const auto* const giant = dynamic_cast<const RectangularGiantItem*>(&item);
    return giant ? giant->Size().y : 1;
}

void FallAndFillManager::RecalculateFallAndFills(ItemBase& exceptionalItem) {
    Cell* const stoppedIn = exceptionalItem.PhysicalCell();
    if (!stoppedIn) return;
    const Grid& grid = stoppedIn->Grid;
    const int column = stoppedIn->Coordinate.x, row = stoppedIn->Coordinate.y;

    std::deque<ItemBase*> queue;
    const auto enqueue = [&](ItemBase* item) {
        item->SnappingToCell = true;
        queue.push_back(item);
    };
    const auto dequeue = [&] {
        ItemBase* const item = queue.front();
        queue.pop_front();
        item->SnappingToCell = false;
        return item;
    };
    const auto masterIn = [](const Cell& cell) {
        ItemBase* const item = cell.LogicalItemWithoutCeilItem();
        return item ? item->MasterItem() : nullptr;
    };
    /// Returns false if a resting item holds the cell. A placeholder moves with its giant.
    const auto tryVacate = [&](const Cell& cell) {
        ItemBase* const item = masterIn(cell);
        if (!item || std::ranges::count(queue, item)) return true;
        if (!item->ItemFall->IsFalling()) return false;
        enqueue(item);
        return true;
    };
    for (int y = 0; y < row; ++y) {
        const Cell* const cell = grid.Item(column, y);
        ItemBase* const item = cell->Exist ? cell->LogicalItemWithoutCeilItem() : nullptr;
        if (item && item->ItemFall->IsFalling() && (!item->PhysicalCell() || item->PhysicalCell()->Coordinate.y >= row))
            enqueue(item);
    }
    ItemBase* placed = nullptr;
    for (Cell* cell = stoppedIn; cell && !queue.empty(); cell = cell->ClimbNeighbor) {
        if (!cell->Exist && cell != stoppedIn) break;  // above the column's top
        if (placed && masterIn(*cell) == placed) continue;
        bool isFree = true;
        const int top = std::min(cell->Coordinate.y + HeightOf(*queue.front()), grid.Height);
        for (int y = cell->Coordinate.y; y < top && isFree; ++y) isFree = tryVacate(*grid.Item(column, y));
        if (!isFree) break;  // a resting item ends the chain
        placed = dequeue();
        cell->SetLogicalItem(placed);
        // One that has just landed would stay where it is drawn.
        if (placed->ItemFall->HasLanded()) placed->SetLocalPosition(cell->FixedPosition);
    }
    std::vector<ItemBase*> left;
    while (!queue.empty()) left.push_back(dequeue());
    LevelFillService::Instance().ReturnItemsToFill(column, left);
}
