#pragma once

#include "items/obstacles/groups/GroupedItem.h"

/// One bulb of a billboard. The first hit lights it and counts for the goal; when all bulbs are lit, the billboard
/// explodes.
class BillboardItem final : public GroupedItem {
public:
    static void Describe(Description<BillboardItem>& d);

    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;
    void InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) override;
    void OnItemSetToCell() override;
    void ChangeSorting(::Sorting sorting) override;
    int GroupId() const override { return BillboardGroupId; }
    bool CanBeUsedHammerBooster() const override { return LayerCount() != Lit; }

    bool IsMissileTargetable() const override { return ItemBase::IsMissileTargetable() && LayerCount() != Lit; }
    bool PlaneMachineHitAndPreHitCheck(PlaneMissileSubItem*) override {
        return ++IncomingPlaneMissileHit >= LayerCount() - Lit;
    }
    bool PlaneMachineFinalHitCheck(::PlanePriorityData&) override {
        return IncomingPlaneMissileHit >= LayerCount() - Lit;
    }

    int BillboardGroupId = 0;

protected:
    void Execute(const ExecuteBy& executeBy) override;
    void SetSprite(SpriteRenderer& tile, const GroupShape::Quarter& quarter) override;
    int InnerCornerSortingOffset() const override { return 20; }

private:
    static constexpr int Lit = 1, Dark = 2;  // layer counts
    enum Picture { Bottom, BottomCorner, CornerA, CornerB, Mid, Side, Top, TopCorner, StateLit, StateDark, Patch };
    enum Particle { HorizontalParticle, VerticalParticle, NormalParticle, LayerParticle };

    void SetLayerSprite();
    void SetInnerCorner(SpriteRenderer& tile, const GroupShape::Quarter& quarter);
    Routine WaitAndRemove();

    Ref<SpriteRenderer> _cornerPatch;
    Particle _fullExplosionParticle = NormalParticle;
};
