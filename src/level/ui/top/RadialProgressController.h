#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class SpriteRenderer;

/// Fills a ring clockwise. The ring's sprite must use the material "Materials/RadialFill".
class RadialProgressController final : public Component {
public:
    static void Describe(Description<RadialProgressController>&) {}

    /// The offsets are the angles at which the fill starts and ends, in degrees clockwise from the top.
    void Initialize(SpriteRenderer& target, float startOffset, float endOffset);
    /// Does not change the value that the next animation starts from.
    void SetRatio(float ratio);
    void SetRatioAnimated(float targetRatio);

private:
    Ref<SpriteRenderer> _target;
    Tween _progressSequence;
    float _ratio = 0;
};
