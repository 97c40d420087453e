/*
 * Provides a flight of which subclasses replace just the tweens, while starting, completing and
 * stopping stay the same.
 */
#pragma once

#include "engine/animation/Tween.h"
#include "items/collect/BaseCollectAnimation.h"

/// A flight made of tweens.
class SequenceBasedCollectAnimation : public BaseCollectAnimation {
public:
    using BaseCollectAnimation::BaseCollectAnimation;
    // The sequence's end callback holds a raw this, so it must not outlive the object.
    ~SequenceBasedCollectAnimation() override { CollectSequence.Kill(); }
    void StopAnimation() override;

protected:
    void PlayCollectAnimation(Vec3 endPosition) final;
    /// Fills `CollectSequence`.
    virtual void AppendAnimation(Vec3 endPosition);

    Sequence CollectSequence;
};
