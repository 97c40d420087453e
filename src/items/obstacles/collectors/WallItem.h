#pragma once

#include "engine/animation/Tween.h"
#include "items/CeilItem.h"
#include "items/obstacles/collectors/CollectorCounter.h"
#include "items/obstacles/collectors/ICollectorItem.h"
#include "items/obstacles/collectors/WallBrick.h"

class GroupShape;
class ParticleSystem;

/// One cell of a wall, which hides and holds what is under it. The wall's first cell carries the dynamite and collects
/// matched cubes of its colour; when it is full, the whole wall explodes and counts once for the goal.
class WallItem final : public CeilItem, public ICollectorItem {
public:
    static void Describe(Description<WallItem>& d);

    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;
    void InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) override;
    void OnItemSetToCell() override;
    void ChangeSorting(::Sorting sorting) override;
    void PlayWrongMoveAnimation() override {}
    bool CanFall() const override { return false; }
    bool CanBeInsideCellItem(int) const override { return false; }
    bool CanBeUsedHammerBooster() const override { return false; }
    bool CanBeUsedWreckingBallBooster() const override { return false; }
    bool CanBeExplodedUnderByGlove() const override { return false; }

    /// Shows the dynamite at `position`, the middle of the wall in the world. `topPosition` is the wall's highest row.
    void UpdateBomb(Vec3 position, int topPosition);

    ::MatchType CollectedMatchType() const override { return _color; }
    int Order() const override { return _order; }
    Vec3 CollectTargetPosition() const override { return _collectTarget->Position(); }
    bool IsAvailable() const override { return _counter.Room() > 0; }
    void StartCollectingItem() override { _counter.OnCubeSent(); }
    void OnItemCollectCompleted() override;

    int WallGroupId = 0;  // decides which neighbours it is drawn together with

protected:
    bool IsExecutionConditionsMet(const ExecuteBy& executeBy) override;
    bool IsExecutionConditionsMetForGloveItem(const ExecuteBy&) override { return false; }
    void Execute(const ExecuteBy& executeBy) override;

private:
    enum Picture {
        EndJoint,
        MiddleJoint,
        LeftJointCorner,
        RightJointCorner,
        FirstDynamite,
        FirstDigit = 10,
        TutorialWall = 34
    };
    enum Particle { WallParticle, DynamiteParticle };
    static constexpr int SparkingCount = 5;  // the fuse is lit when no more cubes than this are missing

    void SetUp(::MatchType color, int order, int capacity);
    void UpdateSprites();
    void UpdateJoints(const GroupShape& shape);
    void PlayCollectAnimation();
    Routine Explode(std::vector<WallItem*> wallItems);
    void Uncover();

    Ref<SpriteRenderer> _wallSpriteRenderer, _backingSpriteRenderer, _jointSpriteRenderer, _jointCornerSpriteRenderer;
    Ref<SpriteRenderer> _dynamiteSpriteRenderer, _dynamiteGlowSpriteRenderer;
    Ref<SpriteRenderer> _dynamiteBackEffectSpriteRenderer, _dynamiteFrontEffectSpriteRenderer;
    std::vector<Ref<SpriteRenderer>> _dialSprites;
    Ref<Animator> _collectAnimator;
    Ref<SceneObject> _collectTarget, _sparksBig, _sparksSmall;
    Ref<BitmapNumberDisplay> _numberDisplay;
    Ref<ParticleSystem> _hitParticle;

    ::MatchType _color = ::MatchType::None;
    int _order = 0, _topCellPosition = 0;
    float _dynamiteScale = 1;
    Vec2 _dynamiteOffset;
    WallBrick _brick;
    CollectorCounter _counter;
    Tween _animationReset;
    LockHold _fallHold;
};
