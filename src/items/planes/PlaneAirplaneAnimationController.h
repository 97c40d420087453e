/*
 * Offers an airplane its clips and the way back from them. The reset relies on OnCreate having run
 * before the first clip.
 */
#pragma once

#include "engine/animation/Animator.h"
#include "engine/render/SpriteRenderer.h"

/// Shows how an airplane starts and rolls.
class PlaneAirplaneAnimationController final : public Component {
public:
    static void Describe(Description<PlaneAirplaneAnimationController>& d);

    void PlayLaunchAnimation();
    void PlayDelayedLaunchAnimation();
    void PlayLoopAnimation();
    void ResetAnimator();
    void OnCreate() override;

private:
    Ref<Animator> _animator;
    Ref<SpriteRenderer> _planeSpriteRenderer, _propellerSpriteRenderer;
    // Read once in OnCreate and put back by ResetAnimator.
    Asset<Sprite> _initialPlaneSprite, _initialPropellerSprite;
};
