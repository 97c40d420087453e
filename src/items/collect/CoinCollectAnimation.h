#pragma once

#include "items/collect/SequenceBasedCollectAnimation.h"

class Animator;

/// Draws back a little, then sails up to the coin display; from the lower right of the board it takes longest.
class CoinCollectAnimation final : public SequenceBasedCollectAnimation {
public:
    CoinCollectAnimation(SceneObject* target, int sortingOrder, Animator* animator)
        : SequenceBasedCollectAnimation(target, sortingOrder), _animator(animator) {}

    float MinDuration = 0.5f, MaxDuration = 0.9f;

protected:
    void AppendAnimation(Vec3 endPosition) override;

private:
    const Ref<Animator> _animator;
};
