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
    Curve ScaleCurve;                              // of a letter, over seconds; its last key ends the pop
    bool SkipScaleCurve = false;                   // ends when the last letter has come, not when it has grown

    void SetCurve(Curve curve, float scale) {
        VertexCurve = std::move(curve);
        CurveScale = scale;
    }
    void ChangeAlpha(uint8_t alpha);
    /// For a task of whoever owns it. Ends early when the text is changed or gone.
    Routine Animate();

    void OnStart() override;

private:
    static Routine Type(Ref<TeleTypeTextAnimation> self);
    Ref<Text> _textComponent;
};
