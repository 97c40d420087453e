#pragma once

#include "items/obstacles/groups/GroupedItem.h"

class ParticleSystem;

/// One cell of a stone. Hits chip each cell separately; a hit on a cell's last layer blows up the whole stone, in a
/// chain that starts there.
class StoneItem final : public GroupedItem {
public:
    static void Describe(Description<StoneItem>& d);

    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;
    void InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) override;
    void OnItemSetToCell() override;
    void ChangeSorting(::Sorting sorting) override;
    bool PlaneMachineSelfNeighborScoreCheck(Cell& neighborCell) override;
    int GroupId() const override { return StoneGroupId; }

    /// True if no cell of its stone has fewer layers.
    bool IsMostDamagedPart() const;
    /// Marks the cell that starts the chain, which has a larger explosion.
    void SetFirstExplodedItem() { _isFirstExplodedItem = true; }

    int StoneGroupId = 0;

protected:
    void Execute(const ExecuteBy& executeBy) override;
    void ExecuteByGloveItem(const ExecuteBy& executeBy) override;
    void SetSprite(SpriteRenderer& tile, const GroupShape::Quarter& quarter) override;
    int InnerCornerSortingOffset() const override { return 1; }

private:
    enum Particle { ChipParticle, FirstExplodeParticle, ExplodeParticle };

    void SetLayerSprite();
    void SetEffect();
    Routine Explode(ExecuteBy executeBy);

    Ref<SceneObject> _effectContainer;
    Ref<SpriteRenderer> _crackEffect;
    Ref<ParticleSystem> _fuseParticle;
    bool _isFirstExplodedItem = false;
};
