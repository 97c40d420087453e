#pragma once

#include "app/util/Direction.h"
#include "engine/animation/Tween.h"
#include "items/CeilItem.h"

class Animator;

/// Rattles a chain.
class ChainItemAnimationController final : public Component {
public:
    static void Describe(Description<ChainItemAnimationController>& d);

    /// Starts later the higher `order` is, so that a shake runs down a column of chains.
    void TriggerShakeAnimation(int order);
    void PlayShakeAnimation();
    void PlayWrongMoveAnimation();

private:
    static constexpr float ShakeDelayFactor = 0.05f;

    Ref<Animator> _animator;
    Tween _shakeSequence;
};

/// Covers a cell and breaks only under special items and boosters. Neighbouring chains are drawn as one net.
class ChainItem final : public CeilItem {
public:
    static void Describe(Description<ChainItem>& d);

    void InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) override;
    void OnItemSetToCell() override;
    void ChangeSorting(::Sorting sorting) override;
    void UpdateOnFallBehind() override { _animationController->TriggerShakeAnimation(_animationOrder); }

    /// Its place in an unbroken column of chains, from 0 at the top.
    int AnimationOrder() const { return _animationOrder; }

protected:
    std::unique_ptr<WrongMoveAnimation> GetWrongMoveAnimation() override;
    bool IsExecutionConditionsMet(const ExecuteBy& executeBy) override;
    void Execute(const ExecuteBy& executeBy) override;

private:
    ChainItem* TryGetChainItem(Direction direction) const;
    void ShowLeftLink(bool show);
    void ShowBottomLink(bool show);
    static void SetAnimationOrders(ChainItem* topItem);

    Ref<SceneObject> _top, _topPatch, _left, _bottom, _baseShadow, _bottomShadow, _bottomShadowFill;
    Ref<SortingGroup> _overlaySortingGroup, _bodySortingGroup;
    Ref<ChainItemAnimationController> _animationController;
    int _animationOrder = 0;
};
