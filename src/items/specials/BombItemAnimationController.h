#pragma once

#include "engine/animation/Animator.h"
#include "engine/render/SpriteRenderer.h"

class BombItem;

/// Lets a new bomb land and settle, and swell between its blasts.
class BombItemAnimationController final : public Component {
public:
    static void Describe(Description<BombItemAnimationController>& d);

    void PlayCreationAnimation();
    void PlayCreationAnimationFromPrelevel() { Play("CreationFromPrelevel"); }
    void PlayCreatedFromMagnetAnimation() { Play("CreatedFromMagnet"); }
    void PlaySecondExplosion() { Play("Bomb2ndExplosion"); }
    void ResetAnimator();
    // Called by the clips: at the end of each round of the settling, and when the fuse is lit.
    void DecreaseLoopCounter();
    void PlayFuseParticle();

    void OnCreate() override;

private:
    void Play(StateId state);

    Ref<Animator> _animator;
    Ref<BombItem> _bombItem;
    Ref<SpriteRenderer> _bombSpriteRenderer;
    Asset<Sprite> _initialBombSprite;
    int _counter = 3;
    Subscription _fallStarted;
};
