#pragma once

#include "engine/animation/Curve.h"
#include "engine/core/SceneObject.h"

class Text;

/// Types the text on its object: one letter after another pops in along a curve. Invisible until then.
class TeleTypeTextAnimation final : public Component {
public:
    static void Describe(Description<TeleTypeTextAnimation>& d);

    Curve VertexCurve;  // bends the line
    float CurveScale = 1;
    float CharacterVisibilityDelayFrameCount = 2;  // frames of 1/60 s between two letters
    Curve ScaleCurve;                              // a letter's scale over seconds; the last key ends the pop
    // Finish when the last letter appears, without waiting for it to grow.
    bool SkipScaleCurve = false;

    void SetCurve(Curve curve, float scale) {
        VertexCurve = std::move(curve);
        CurveScale = scale;
    }
    void ChangeAlpha(uint8_t alpha);
    /// The owner runs this routine. It ends early if the text is changed or destroyed.
    Routine Animate();

    void OnStart() override;

private:
    static Routine Type(Ref<TeleTypeTextAnimation> self);
    Ref<Text> _textComponent;
};
