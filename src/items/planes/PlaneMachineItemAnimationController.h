/*
 * Gives each way of arriving its own method, all through one private Play. ResetAnimator only
 * disables the animator and doesn't itself put back what a clip has changed.
 */
#pragma once

#include "engine/animation/Animator.h"

/// Shows how a plane machine comes onto the board.
class PlaneMachineItemAnimationController final : public Component {
public:
    static void Describe(Description<PlaneMachineItemAnimationController>& d);

    void PlayPlaceAnimation() { Play("Place"); }
    void PlayCreatedFromMagnetAnimation() { Play("CreatedFromMagnet"); }
    void PlayCreationAnimationFromPrelevel() { Play("CreationFromPrelevel"); }
    void ResetAnimator() { _animator->SetEnabled(false); }

private:
    void Play(StateId state);

    Ref<Animator> _animator;
};
