#pragma once

#include "items/giants/GiantItem.h"

class Animator;

/// One can of a can toss.
class CanSubItem final : public Component {
public:
    static void Describe(Description<CanSubItem>& d);

    /// Cans are numbered in stacking order, from the bottom left.
    void Initialize(int id) { _id = id; }
    void Remove() { Object()->SetActive(false); }
    /// A can that carries nothing hops; the others rattle.
    void PlayShakeAnimation(int totalCount, int randomFactor);

private:
    bool HopsUp(int totalCount) const;

    Ref<Animator> _animator;
    int _id = 0;
};

/// A fridge of two by two cells with a stack of cans, each of which counts for the goal. Unlike other giants it takes a
/// wave once for every cell that the wave reaches, and a match once for every cube that touches it.
class CanTossItem final : public RectangularGiantItem {
public:
    static void Describe(Description<CanTossItem>& d);

    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;
    bool CanFall() const override { return false; }
    void PlayShakeAnimation();

    void ResetPlaneMachineHit() override { IncomingPlaneMissileHit = 0; }
    bool PlaneMachineHitAndPreHitCheck(PlaneMissileSubItem* missile) override;
    bool PlaneMachineFinalHitCheck(::PlanePriorityData&) override { return IncomingPlaneMissileHit >= LayerCount(); }
    bool PlaneMachineSelfNeighborScoreCheck(Cell& neighborCell) override;

protected:
    int Score() const override { return ItemScoreConstants::CanTossSubItem; }
    std::unique_ptr<WrongMoveAnimation> GetWrongMoveAnimation() override;
    bool IsExecutionConditionsMet(const ExecuteBy& executeBy) override;
    void Execute(const ExecuteBy& executeBy) override;
    void ExecuteByGloveItem(const ExecuteBy& executeBy) override;
    PlaceholderItem* CreatePlaceholderItem() override;

private:
    enum Particle { CanParticle, ExplodeParticle };

    bool Touches(const ItemBase& cube) const;
    void RemoveLayer(const ExecuteBy& executeBy);
    void KnockDownCan(const ExecuteBy& executeBy);
    void PlayCanParticle(const CanSubItem& can) const;

    Ref<Animator> _animator;
    std::vector<Ref<CanSubItem>> _cans;
};
