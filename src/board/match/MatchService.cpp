/*
 * Finds connected groups by flood fill over neighbouring cells, for a tap and for the scan of the
 * whole board. Both use the same visited flags, so each clears them first and marks the starting
 * cell before it searches. A tap turns the items found into a combo or cube group, while the scan
 * passes each group's size to its items as a hint and gathers flags for the moves that exist.
 */
#include "board/match/MatchService.h"

#include "board/Level.h"
#include "board/grid/Grid.h"
#include "board/match/MatchGroup.h"
#include "board/planes/PlaneMachineGeneratorService.h"
#include "items/ItemBase.h"

// The flags take their size from _grid, so _grid must stay declared before them. Holes get a flag
// too, which keeps the index simple.
MatchService::MatchService() : _grid(*Level::Instance().Grid), _visitedCells(size_t(_grid.Width * _grid.Height)) {}

void MatchService::ClearVisitedCells() { std::fill(_visitedCells.begin(), _visitedCells.end(), false); }

size_t MatchService::Index(const Cell& cell) const {
    // Cells are numbered column by column: with a height of 9, cell (2, 3) has index 2 * 9 + 3 =
    // 21.
    return size_t(cell.Coordinate.x * _grid.Height + cell.Coordinate.y);
}

/// Returns false if the cell was already visited.
bool MatchService::Visit(const Cell& cell) {
    if (IsVisited(cell)) return false;
    _visitedCells[Index(cell)] = true;
    return true;
}

void MatchService::FindMatch(MatchType color, std::vector<ItemBase*>& items) {
    // The list is also the queue of the search. It is read by index because push_back may move its
    // storage.
    for (size_t i = 0; i < items.size(); ++i) {  // the list grows during the loop
        const Cell* const from = items[i]->CurrentCell();
        if (!from) continue;
        for (const Cell* const cell : from->MatchNeighbors) {
            ItemBase* const item = cell->CurrentItem();
            // Visit comes last, so a cell of another colour stays unmarked and can still join its
            // own group.
            if (item && item->MatchType == color && Visit(*cell)) items.push_back(item);
        }
    }
}

void MatchService::FindSpecialMatch(std::vector<ItemBase*>& items) {
    for (size_t i = 0; i < items.size(); ++i) {
        // Special items are followed through logical cells, whereas FindMatch uses the current
        // ones.
        const Cell* const from = items[i]->LogicalCell();
        if (!from) continue;
        for (const Cell* const cell : from->MatchNeighbors) {
            ItemBase* const item = cell->LogicalItem();
            if (item && item->MatchType == MatchType::Special && Visit(*cell)) items.push_back(item);
        }
    }
}

std::shared_ptr<MatchGroup> MatchService::GetMatchGroup(Cell& cell) {
    ItemBase* const tapped = cell.CurrentItem();
    if (!tapped) return nullptr;
    ClearVisitedCells();
    Visit(cell);
    std::vector<ItemBase*> items{tapped};
    const MatchType color = tapped->MatchType;
    if (color == MatchType::Special)
        FindSpecialMatch(items);
    else
        FindMatch(color, items);
    if (int(items.size()) < MinimumMatchSize) return nullptr;
    if (color == MatchType::Special) return std::make_shared<ComboMatchGroup>(std::move(items));
    return std::make_shared<CubeMatchGroup>(std::move(items), color);
}

bool MatchService::IsAnyCubeMatchExist() const {
    for (const Cell* const cell : _grid.ExistingCells) {
        const ItemBase* const cube = cell->LogicalItem();
        if (!cube || cube->ItemType != ItemType::CubeItem) continue;
        // Two directions are enough, since a pair is found from its lower or left cell.
        for (const Direction direction : {Direction::Up, Direction::Right}) {
            const Cell* const neighbor = cell->Neighbor(direction);
            const ItemBase* const other = neighbor ? neighbor->LogicalItem() : nullptr;
            if (other && other->MatchType == cube->MatchType) return true;
        }
    }
    return false;
}

int MatchService::UpdateMatchHintsAndMatchState() {
    ClearVisitedCells();
    CurrentMatchTypes.reset();
    int state = MatchState::None;
    for (const Cell* const cell : _grid.ExistingCells) {
        ItemBase* const item = cell->CurrentItem();
        // A visited cell belongs to a group that already has its hints.
        if (!item || IsVisited(*cell)) continue;
        if (cell->CeilItem()) {
            // An item under a ceil item gets its hint cleared, and the cell starts no group.
            if (ItemBase* const covered = cell->LogicalItemWithoutCeilItem()) covered->UpdateHint(0);
            continue;
        }
        if (item->MatchType == MatchType::None) continue;
        _scanned.assign(1, item);
        Visit(*cell);
        if (item->MatchType == MatchType::Special) {
            FindSpecialMatch(_scanned);
            // A single special item is already a move, but a cube needs a partner.
            state |= MatchState::SpecialItemExist;
            if (_scanned.size() > 1) state |= MatchState::SpecialItemComboExist;
        } else {
            FindMatch(item->MatchType, _scanned);
            if (_scanned.size() > 1 && item->ItemType == ItemType::CubeItem) {
                state |= MatchState::CubeItemMatchExist;
                CurrentMatchTypes.set(size_t(item->MatchType));
            }
        }
        // An item without partners gets 1, which also replaces the hint of a group that has broken
        // up.
        for (ItemBase* const member : _scanned) member->UpdateHint(int(_scanned.size()));
    }
    // A plane that is still to come counts as a move, so the board isn't reported as stuck.
    if (state == MatchState::None && PlaneMachineGeneratorService::Instance().IsThereAnyUpcomingPlane())
        return MatchState::SpecialItemExist;
    return state;
}
