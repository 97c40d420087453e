#pragma once

#include "engine/animation/Tween.h"

class SpriteRenderer;

/// The black sheet that dims the set behind the next-set character, and hides the change from one set to the next.
class StarTaskModalBackdrop {
public:
    void Initialize();
    /// Returns the duration.
    float PlayFade(float targetFade, float duration);
    void Destroy();

private:
    Ref<SpriteRenderer> _modalBackdrop;
    Tween _modalSequence;
};
