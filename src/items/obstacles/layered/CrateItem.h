#pragma once

#include "engine/animation/Tween.h"
#include "items/LayeredItem.h"

/// Stands in its cell and holds up what is above. Loses one layer in each wave of hits; only the last one counts for
/// the goal.
class CrateItem : public LayeredItem {
public:
    static void Describe(Description<CrateItem>& d) { d.Base<LayeredItem>(); }

    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;
    bool CanFall() const override { return false; }

protected:
    void Execute(const ExecuteBy& executeBy) override;
    /// An index into the crate's resources.
    virtual int SpriteIndex() const { return LayerCount() == 2 ? 1 : LayerCount() == 3 ? 2 : 0; }

    ::MatchType _color = ::MatchType::None;

private:
    enum Particle { ExplodeParticle, LayerParticle };
    void SetSprite();
    Tween _shake;
};

/// Gives way to matches of its own colour next to it, and to special items and boosters.
class ColorCrateItem final : public CrateItem {
public:
    static constexpr int MaxLayerCount = 3;

    static void Describe(Description<ColorCrateItem>& d) { d.Base<CrateItem>(); }
    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;
    void InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) override;
    ::MatchType Color() const { return _color; }

protected:
    bool IsExecutionConditionsMet(const ExecuteBy& executeBy) override;
    int SpriteIndex() const override { return LayerCount() - 1 + MaxLayerCount * (int(_color) - 1); }
};
