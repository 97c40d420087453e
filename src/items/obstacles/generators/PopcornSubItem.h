#pragma once

#include "engine/core/SceneObject.h"
#include "engine/render/Sprite.h"
#include "items/collect/SequenceBasedCollectAnimation.h"

/// A piece of popcorn on its way to the goal.
class PopcornSubItem final : public Component {
public:
    static void Describe(Description<PopcornSubItem>& d);

    /// Counts for the goal at once and destroys itself on arrival. `startPosition` is in the world.
    void StartCollect(Vec3 startPosition);

private:
    Ref<Animator> _animator;
    Ref<SpriteRenderer> _popcornSpriteRenderer, _popcornShadowSpriteRenderer;
    std::vector<Asset<Sprite>> _popcornSprites;
};

/// Jumps up, drops back a little and flies to the goal.
class PopcornCollectAnimation final : public SequenceBasedCollectAnimation {
public:
    using SequenceBasedCollectAnimation::SequenceBasedCollectAnimation;

protected:
    void AppendAnimation(Vec3 endPosition) override;

private:
    static constexpr float DurationFactor = 0.056f;  // seconds per unit
};
