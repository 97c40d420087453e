/*
 * Sits between the double bomb and its animator: the item starts clips through it, and a clip
 * reports back through StopSparks.
 */
#pragma once

#include "engine/animation/Animator.h"

class DoubleBombComboItem;

class DoubleBombAnimationController final : public Component {
public:
    static void Describe(Description<DoubleBombAnimationController>& d);

    void PlayActivateAnimation();
    void PlaySecondExplodeAnimation() { _animator->Play("DoubleBomb2ndExplodeAnimation"); }
    // Undone by the next PlayActivateAnimation.
    void ResetAnimator() { _animator->SetEnabled(false); }
    /// Called by the clip when the charge is over.
    void StopSparks();

private:
    Ref<DoubleBombComboItem> _item;
    Ref<Animator> _animator;
};
