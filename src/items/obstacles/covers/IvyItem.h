#pragma once

#include "app/util/LockCounter.h"
#include "engine/animation/Tween.h"
#include "items/CeilItem.h"

class Animator;

/// The picture of one ivy, in one of two variations that alternate like a chessboard.
class IvyItemAnimationController final : public Component {
public:
    static void Describe(Description<IvyItemAnimationController>& d);

    /// `delay` is the number of rows above the ivy: a shake runs down the board.
    void Initialize(int delay, bool isFirstVariation, bool isUpperCellEmpty);
    void PlayShakeAnimation();
    void PlaySpreadAnimation();

    std::vector<Ref<SpriteRenderer>> SpriteRenderers;
    Ref<SpriteRenderer> ShadowSpriteRenderer;

private:
    static constexpr float DelayMultiplier = 0.025f;

    Ref<Animator> _animator;
    Ref<SpriteRenderer> _topSpriteRenderer;
    bool _isFirstVariation = true;
    float _delay = 0;
    Tween _shakeSequence;
};

/// Covers a cell and takes the hit instead of the item under it. Items fall past behind it.
class IvyItem final : public CeilItem {
public:
    static void Describe(Description<IvyItem>& d) { d.Base<CeilItem>(); }

    void InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) override;
    void ChangeSorting(::Sorting sorting) override;
    void SetLocalPosition(Vec3 position) override;
    Vec3 GetLocalPosition() const override;
    void UpdateOnFallBehind() override { _animationController->PlayShakeAnimation(); }

    /// Flies from `origin`, in the grid's container, into its cell. Meanwhile hits go to the item under it.
    void StartSpreading(Vec3 origin);
    bool IsSpreading() const { return _isSpreading; }

protected:
    std::unique_ptr<WrongMoveAnimation> GetWrongMoveAnimation() override;
    bool IsExecutionConditionsMet(const ExecuteBy& executeBy) override;
    bool IsExecutionConditionsMetForGloveItem(const ExecuteBy& executeBy) override;
    void Execute(const ExecuteBy& executeBy) override;

private:
    void CreateVisual(int delay, bool isFirstVariation, bool isUpperCellEmpty);
    ItemBase* CoveredItem() const;
    void EndSpreading();

    Ref<IvyItemAnimationController> _animationController;
    bool _isSpreading = false;
    LockHold _winHold, _logicHold;
};
