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

/// Finds what a tap would set off: cubes of one colour that touch, or special items that touch. Looks over the whole
/// board every frame to light the hints and to tell whether any move is left.
class MatchService final : public LevelSessionScoped<MatchService> {
public:
    static constexpr int MinimumMatchSize = 2;

    MatchService();

    /// None for fewer than `MinimumMatchSize` items.
    std::shared_ptr<MatchGroup> GetMatchGroup(Cell& cell);
    /// Two cubes of one colour touch, falling ones included.
    bool IsAnyCubeMatchExist() const;
    /// `MatchState` flags.
    int UpdateMatchHintsAndMatchState();
    /// By colour: it had a group when the board was last looked over.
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
    std::vector<ItemBase*> _scanned;  // reused by every look
};
