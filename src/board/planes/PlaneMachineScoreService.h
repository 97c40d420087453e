#pragma once

#include "app/scopes/ServiceScope.h"

class ItemBase;

/// What hitting an item is worth to a plane missile.
class PlaneMachineScoreService final : public ApplicationScoped<PlaneMachineScoreService> {
public:
    static constexpr int SecondaryHitScore = 5;  // the maximum for a cell that another missile already targets
    static constexpr int ThresholdScore = 6;     // cells that score above this have priority
    static constexpr int CubeItemScore = 2;
    static constexpr int CubeItemUnderDuckAddScore = 7, CubeItemAsGoalAddScore = 3, CollectableCubeItemAddScore = 2,
                         CubeItemOverBubbleAddScore = 8;
    static constexpr int EmptyBubbleItemScore = 3;
    static constexpr int SpecialItemUnderDuckAddScore = 4, SpecialItemOverBubbleAddScore = 4;
    static constexpr int StoneLessDamagedPartScore = 8;
    static constexpr int ClosedMailboxItemScore = 2;
    static constexpr int DefaultItemScore = 10;

    void Initialize() {}

    int GetScore(ItemBase& item) const;
    /// True if the item is below a bird, which needs to fall. Birds are looked up once per target selection.
    bool IsUnderDuck(ItemBase& item) const;
    bool IsOverBubble(ItemBase& item) const;
    /// True if a glove or wall collects its colour.
    bool IsCollectableItem(const ItemBase& item) const;
    bool IsGoal(const ItemBase& item) const;
};
