#pragma once

#include "engine/animation/Tween.h"
#include "items/ItemBase.h"

/// Bursts with the first hit.
class BalloonItem final : public ItemBase {
public:
    static void Describe(Description<BalloonItem>& d) { d.Base<ItemBase>(); }

    /// Plays when it has been thrown into its cell.
    void PlayAppearAnimation();
    void DestroyItem() override;

protected:
    std::unique_ptr<FallDeformAnimation> GetFallDeformAnimation() override;
    void Execute(const ExecuteBy& executeBy) override;
    void OnBeforeRemove() override;

private:
    Sequence _appearSequence;
};

/// Bursts with matches of its own colour next to it, and with special items and boosters.
class ColorBalloonItem final : public ItemBase {
public:
    static void Describe(Description<ColorBalloonItem>& d) { d.Base<ItemBase>(); }
    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;
    void InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) override;
    ::MatchType Color() const { return _color; }

protected:
    std::unique_ptr<FallDeformAnimation> GetFallDeformAnimation() override;
    bool IsExecutionConditionsMet(const ExecuteBy& executeBy) override;
    void Execute(const ExecuteBy& executeBy) override;

private:
    ::MatchType _color = ::MatchType::None;
};
