#pragma once

#include "items/ItemBase.h"

class Animator;

/// Holds the item of its cell, which is free when the last layer breaks.
class CageItem final : public ItemBase {
public:
    static void Describe(Description<CageItem>& d);

    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;
    void InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) override;
    void ChangeSorting(::Sorting sorting) override;
    bool CanFall() const override { return false; }
    void PlayShakeAnimation();

protected:
    int Score() const override { return ItemScoreConstants::Zero; }
    std::unique_ptr<WrongMoveAnimation> GetWrongMoveAnimation() override;
    void Execute(const ExecuteBy& executeBy) override;
    /// Breaks the whole cage and passes the hit on to the item inside.
    void ExecuteByGloveItem(const ExecuteBy& executeBy) override;
    void OnBeforeRemove() override;

private:
    enum Renderer { Back, Bars, Roof, SecondLayer };
    enum Particle { ExplodeParticle, LayerParticle };

    void SetLayerVisuals();

    Ref<Animator> _animator;
    Subscription _childSet, _childRemoved;
};
