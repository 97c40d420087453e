#pragma once

#include "items/ItemBase.h"

class GiantItem;

/// Occupies one of the cells of a giant item other than its anchor. It is invisible and forwards everything to its
/// master.
class PlaceholderItem : public ItemBase {
public:
    static void Describe(Description<PlaceholderItem>& d) { d.Base<ItemBase>(); }

    using ItemBase::Initialize;
    void Initialize(::GiantItem& masterItem);
    ::GiantItem& GiantItem() const { return *_giantItem; }

    ItemBase* MasterItem() override;
    void ChangeSorting(::Sorting) override {}
    bool CanFall() const override;
    bool CanBeInsideCellItem(int itemType) const override;
    bool CanBeUsedHammerBooster() const override;
    bool CanBeUsedWreckingBallBooster() const override;
    bool CanBeUsedDiceBooster() const override;
    void PlayWrongMoveAnimation() override;
    bool PlaneMachineHitAndPreHitCheck(PlaneMissileSubItem* missile) override;
    bool PlaneMachineFinalHitCheck(::PlanePriorityData& cellData) override;
    bool PlaneMachineSelfNeighborScoreCheck(Cell& neighborCell) override;

protected:
    std::unique_ptr<::ItemFall> InitializeItemFall() override;
    // The master's own test decides.
    bool IsExecutionConditionsMet(const ExecuteBy&) override { return true; }
    bool IsExecutionConditionsMetForGloveItem(const ExecuteBy&) override { return true; }
    void Execute(const ExecuteBy& executeBy) override;
    void ExecuteByGloveItem(const ExecuteBy& executeBy) override;

private:
    ::GiantItem* _giantItem = nullptr;  // removes or destroys its placeholders before it goes
};

/// Bypasses its master's record of waves, so that a hit counts once for every cell of a can toss that it reaches.
class CanTossPlaceholderItem final : public PlaceholderItem {
public:
    static void Describe(Description<CanTossPlaceholderItem>& d) { d.Base<PlaceholderItem>(); }

protected:
    bool IsExecutionConditionsMet(const ExecuteBy& executeBy) override;
    void Execute(const ExecuteBy& executeBy) override;
};
