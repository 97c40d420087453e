#pragma once

#include "engine/animation/Curve.h"
#include "engine/core/SceneObject.h"

class Text;

/// Bends the text on its object. A changed text is straight again until `UpdateTextCurve`.
class TextCurve final : public Component {
public:
    static void Describe(Description<TextCurve>& d);

    Curve VertexCurve{{{0, 0}, {0.25f, 2}, {0.5f, 0}, {0.75f, 2}, {1, 0}}};
    float CurveScale = 1;

    void UpdateTextCurve();
    void OnStart() override;
    void OnEnable() override;

private:
    bool _started = false;
};
