#pragma once

#include "items/LayeredItem.h"

class Animator;

/// Only special items and boosters break it open; then any hit takes it.
class PiggyItem final : public LayeredItem {
public:
    static void Describe(Description<PiggyItem>& d);
    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;
    void InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) override;
    void PlayFallAnimation();

protected:
    int Score() const override { return ItemScoreConstants::PiggyItem; }
    std::unique_ptr<FallDeformAnimation> GetFallDeformAnimation() override;
    bool IsExecutionConditionsMet(const ExecuteBy& executeBy) override;
    void Execute(const ExecuteBy& executeBy) override;

private:
    enum Renderer { Whole, BrokenOpen };
    enum Particle { LayerParticle, ExplodeParticle };
    void ShowLayer();
    Ref<Animator> _animator;
};
