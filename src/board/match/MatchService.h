#pragma once

#include <bitset>
#include <memory>
#include <vector>

#include "app/levels/MatchType.h"
#include "app/scopes/ServiceScope.h"

class Cell;
class Grid;
class ItemBase;
class MatchGroup;

/// Finds what a tap would trigger: adjacent cubes of one colour, or adjacent special items. Scans the whole board every
/// frame to update the hints and to see whether any move is left.
class MatchService final : public LevelSessionScoped<MatchService> {
public:
    static constexpr int MinimumMatchSize = 2;

    MatchService();

    /// Returns null if there are fewer than `MinimumMatchSize` items.
    std::shared_ptr<MatchGroup> GetMatchGroup(Cell& cell);
    /// True if two cubes of one colour touch, counting falling ones.
    bool IsAnyCubeMatchExist() const;
    /// Returns `MatchState` flags.
    int UpdateMatchHintsAndMatchState();
    /// For each colour, whether the last scan found a group.
    std::bitset<int(MatchType::Special) + 1> CurrentMatchTypes;

private:
    void ClearVisitedCells();
    size_t Index(const Cell& cell) const;
    bool IsVisited(const Cell& cell) const { return _visitedCells[Index(cell)]; }
    bool Visit(const Cell& cell);
    void FindMatch(MatchType color, std::vector<ItemBase*>& items);
    void FindSpecialMatch(std::vector<ItemBase*>& items);

    Grid& _grid;
    std::vector<bool> _visitedCells;
    std::vector<ItemBase*> _scanned;  // reused by every scan
};
