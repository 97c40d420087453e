#pragma once

#include "items/ItemBase.h"
#include "items/collect/SequenceBasedCollectAnimation.h"

class BirdItem;

/// Plays a bird's clips, and a random idle clip every few seconds while it sits.
class BirdItemAnimationController final : public Component {
public:
    static void Describe(Description<BirdItemAnimationController>& d);

    void PlayFallAnimation();
    void PlayFallBottomAnimation();
    void PlayCollectAnimation();
    void StopAnimations();

    void OnStart() override;
    void Update() override;

private:
    static constexpr float IdleStartMinWaitTime = 0.5f, IdleStartMaxWaitTime = 1.5f;
    static constexpr float IdleMinWaitTime = 2, IdleMaxWaitTime = 3;

    void PlayIdleAnimation(int variation);

    Ref<Animator> _animator;
    Ref<BirdItem> _birdItem;
    double _nextIdleAnimationTime = 0;
};

/// Takes no hits. It falls like a cube and flies to its goal from the lowest cell of its column.
class BirdItem final : public ItemBase {
public:
    static void Describe(Description<BirdItem>& d);

    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;
    void ChangeSorting(::Sorting sorting) override;
    bool CanBeUsedHammerBooster() const override { return false; }

    /// Starts the collection if the bird sits uncovered at the bottom.
    void CheckCollectionCondition();
    Event<> OnCollectionStarted;

protected:
    int Score() const override { return ItemScoreConstants::BirdItem; }
    std::unique_ptr<FallDeformAnimation> GetFallDeformAnimation() override;
    bool IsExecutionConditionsMet(const ExecuteBy& executeBy) override;
    bool IsExecutionConditionsMetForGloveItem(const ExecuteBy&) override { return false; }

private:
    enum Variation { Flower = 1, Cap, WinterHat };

    void Collect();

    Ref<BirdItemAnimationController> _birdItemAnimationController;
    Ref<SceneObject> _defaultHair, _flowerVariant;
    Ref<SpriteRenderer> _capVariant, _winterHatVariant;
};

/// Crouches, jumps and flies to the goal. Birds that are collected together take off one frame apart.
class BirdCollectAnimation final : public SequenceBasedCollectAnimation {
public:
    BirdCollectAnimation(SceneObject* target, int sortingOrder, std::function<void()> onStart)
        : SequenceBasedCollectAnimation(target, sortingOrder), _onStart(std::move(onStart)) {}

protected:
    void AppendAnimation(Vec3 endPosition) override;

private:
    std::function<void()> _onStart;
};
