#pragma once

#include "engine/animation/Animator.h"
#include "items/giants/GiantItem.h"

/// One of the birds that sit in a house.
class BirdHouseSubItem final : public Component {
public:
    static void Describe(Description<BirdHouseSubItem>& d) { FIELD(_animator); }

    /// Plays a clip, and counts as busy until `pause` seconds after its end.
    void PlayAnimation(StateId state, float pause);
    bool IsBusy() const;

private:
    Ref<Animator> _animator;
    double _nextAnimationTime = 0;
};

/// Lets the birds of a house fidget, and jump when the house is hit.
class BirdHouseSubItemAnimationController final : public Component {
public:
    static void Describe(Description<BirdHouseSubItemAnimationController>& d) { FIELD(_birdHouseSubItems); }

    void TryPlayIdleAnimations();
    void TryPlayJumpAnimations();
    void Update() override { TryPlayIdleAnimations(); }

private:
    static constexpr float IdleMinWaitTime = 2, IdleMaxWaitTime = 3;

    std::vector<Ref<BirdHouseSubItem>> _birdHouseSubItems;
};

/// A tree house of two by two cells that loses leaves, door, walls and nest, one with each hit. The last hit sends its
/// three birds onto the board, and each of them raises the bird goal.
class BirdHouseItem final : public RectangularGiantItem {
public:
    static void Describe(Description<BirdHouseItem>& d);

    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;
    void InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) override;
    void ChangeSorting(::Sorting sorting) override;
    bool CanFall() const override { return false; }

protected:
    int Score() const override { return ItemScoreConstants::BirdHouseItem; }
    void Execute(const ExecuteBy& executeBy) override;
    void ExecuteByGloveItem(const ExecuteBy& executeBy) override;

private:
    static constexpr int MaxStateNumber = 5;
    /// Indices into `_itemLayers`. The first two layers lie behind the birds.
    enum Layer { DoorBackIndex = 1, NestIndex = 8, WallsIndex, DoorIndex, ShadowIndex = 12, Shadow2Index, LeavesIndex };

    void SetSprite();
    void ReleaseBirds(const ExecuteBy& executeBy);

    Ref<BirdHouseSubItemAnimationController> _animationController;
    std::vector<Ref<SceneObject>> _birdPositions;
    std::vector<Ref<SortingGroup>> _sortingGroups;
    std::vector<Ref<SpriteRenderer>> _itemLayers;
    Ref<Animator> _birdHouseItemAnimator;
    Ref<SceneObject> _branchParent;
};
