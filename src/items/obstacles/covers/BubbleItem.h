#pragma once

#include "engine/animation/Tween.h"
#include "items/FloorItem.h"

/// Wraps its cell. Pops when the item in it is matched or blown up; a hit on the empty cell only makes it quiver.
class BubbleItem final : public FloorItem {
public:
    static void Describe(Description<BubbleItem>& d) { d.Base<FloorItem>(); }

    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;
    void InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) override;
    Vec3 GetLocalPosition() const override;
    bool CanFall() const override { return false; }

    // ---- for the spread of new bubbles ----
    bool IsPlayingSpreadSequence = false;  // on its way to its cell: nothing hits it
    void PlaySetToCellSequence();

protected:
    std::unique_ptr<FallDeformAnimation> GetFallDeformAnimation() override;
    bool IsExecutionConditionsMet(const ExecuteBy& executeBy) override;
    bool IsExecutionConditionsMetForGloveItem(const ExecuteBy& executeBy) override;
    void Execute(const ExecuteBy& executeBy) override;
    void ExecuteByGloveItem(const ExecuteBy& executeBy) override;
    void OnBeforeRemove() override;

private:
    enum Renderer { OneLayer, TwoLayers };
    enum Particle { ExplodeParticle, LayerParticle };

    void SetLayers();
    void PlayFadeAnimation();

    Sequence _fadeSequence, _setToCellSequence;
};
