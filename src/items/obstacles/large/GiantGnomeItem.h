#pragma once

#include "engine/animation/Tween.h"
#include "items/giants/GiantItem.h"

/// Covers two by two cells and loses layers only to special items and boosters.
class GiantGnomeItem final : public RectangularGiantItem {
public:
    static void Describe(Description<GiantGnomeItem>& d) { d.Base<RectangularGiantItem>(); }

    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;
    bool CanFall() const override { return false; }

protected:
    int Score() const override { return ItemScoreConstants::GiantGnomeItem; }
    std::unique_ptr<WrongMoveAnimation> GetWrongMoveAnimation() override;
    bool IsExecutionConditionsMet(const ExecuteBy& executeBy) override;
    void Execute(const ExecuteBy& executeBy) override;
    void ExecuteByGloveItem(const ExecuteBy& executeBy) override;

private:
    enum Particle { ExplodeParticle, LayerParticle };
    static constexpr float WrongMoveShakeStrength = 0.5f, WrongMoveDurationMultiplier = 1.5f;

    void SetSprite();

    Tween _shakeSequence;
};
