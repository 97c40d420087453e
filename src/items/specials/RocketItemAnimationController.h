#pragma once

#include "engine/animation/Animator.h"
#include "engine/render/SpriteRenderer.h"

class RocketItem;

/// Lets a new rocket land and settle. Its clips call `DecreaseLoopCounter` at the end of each round of the settling.
class RocketItemAnimationController final : public Component {
public:
    static void Describe(Description<RocketItemAnimationController>& d);

    void PlayCreationAnimation(const std::string& orientation);
    void PlayCreationAnimationFromPrelevel(bool isVertical);
    void PlayCreatedFromMagnetAnimation(const std::string& orientation);
    void DecreaseLoopCounter();
    void ResetAnimator();

private:
    void Play(const std::string& state);

    Ref<Animator> _animator;
    Ref<RocketItem> _rocketItem;
    Ref<SpriteRenderer> _rocketSprite, _rocketBodySprite;  // moved by the clips
    int _counter = 3;
    Subscription _fallStarted;
};
