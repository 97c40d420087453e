#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "app/levels/MatchType.h"

class Cell;
class ItemBase;
struct ExecuteBy;

/// Items that go off together, the tapped one first.
class MatchGroup : public std::enable_shared_from_this<MatchGroup> {
public:
    MatchGroup(std::vector<ItemBase*> items, ::MatchType matchType)
        : MatchItems(std::move(items)), Size(int(MatchItems.size())), MatchType(matchType) {}
    virtual ~MatchGroup() = default;

    std::vector<ItemBase*> MatchItems;
    const int Size;  // at the time the group was created
    const ::MatchType MatchType;

    virtual void ExecuteAction(Cell& clickedCell) = 0;
};

/// A group of cubes of one colour. Each adjacent item is also hit once.
class CubeBasedMatchGroup : public MatchGroup {
public:
    using MatchGroup::MatchGroup;
    void ExecuteNeighbors(const ExecuteBy& neighborExecuteBy);
    void ExecuteSelf(const ExecuteBy& selfExecuteBy);
};

/// A tapped group of cubes. A large one becomes a special item on the tapped cell.
class CubeMatchGroup final : public CubeBasedMatchGroup {
public:
    // Seconds from one cube's flight to the next.
    static constexpr float CollectableSpecialDelayMultiplier = 0.1f;
    static constexpr float CollectableNormalDelayMultiplier = 0.04f;

    CubeMatchGroup(std::vector<ItemBase*> items, ::MatchType matchType);

    const bool CanCreateSpecialItem;

    void ExecuteAction(Cell& clickedCell) override;
    /// True if a collector on the board accepts this colour.
    bool IsCollectable() const;
    /// Called when the cubes have merged: they count for a goal, fly to a collector, or are destroyed.
    void TryToCollectOrDestroy();
    void DestroyItems();
};

/// The cubes a magnet has pulled.
class MagnetMatchGroup final : public CubeBasedMatchGroup {
public:
    using CubeBasedMatchGroup::CubeBasedMatchGroup;
    void ExecuteAction(Cell&) override { Execute(); }
    void Execute();
};

/// Special items that touch. The two highest ranked kinds among them decide the combo; the others add to its scores.
class ComboMatchGroup final : public MatchGroup {
public:
    explicit ComboMatchGroup(std::vector<ItemBase*> items);

    int ComboItemType = 0;
    int ComboColorType = 0;
    int ComboPlaneMachineScore = 2;
    int ComboExtraItemScore = 0;
    int RocketCount = 0, BombCount = 0, MagnetCount = 0, PlaneMachineCount = 0;

    void ExecuteAction(Cell& clickedCell) override;
    /// Returns the colours of the two magnets nearest to the tapped cell, nearest first; 0 for a missing one.
    std::pair<int, int> GetDoubleMagnetComboColorTypes(const Cell& clickedCell) const;

private:
    int GetPlaneMachineMagnetComboColorType() const;
};
