#pragma once

#include "engine/animation/Animator.h"
#include "engine/render/SpriteRenderer.h"

/// A coin that is no item of the board: turns and flies to the coin display.
class CoinRotateAndCollectAnimation final : public Component {
public:
    static void Describe(Description<CoinRotateAndCollectAnimation>& d);
    /// Exactly one of the callbacks runs, once.
    void PlayCollectAnimation(std::function<void()> onComplete, std::function<void()> onStop);

private:
    Ref<Animator> _animator;
    Ref<SceneObject> _collectTrail;
    Ref<SpriteRenderer> _renderer;
};
