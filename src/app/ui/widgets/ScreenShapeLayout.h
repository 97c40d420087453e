#pragma once

#include "engine/core/SceneObject.h"

enum class AspectRatio;

/// Adjusts its object once, on creation, to the shape of the screen. Templates are authored for a tall phone (9:21).
/// `Ratio3x4` is a tablet, `Ratio9x16` a short phone, `Ratio9x21` a tall one.
///
///     { "type": "ScreenShapeLayout", "Ratio3x4": { "Offset": [0, -0.8] }, "Ratio9x16": { "Scale": 0.9 } }
class ScreenShapeLayout final : public Component {
public:
    struct Change {
        static void Describe(Description<Change>& d);
        void ApplyTo(SceneObject& object) const;
        Vec2 Offset;         // added to the local position
        float Scale = 1;     // multiplies the local scale
        Vec2 Size;           // of the object's sprite; zero keeps it
        float FontSize = 0;  // of the object's text; zero keeps it
    };
    static void Describe(Description<ScreenShapeLayout>& d);

    Change RatioLow, Ratio3x4, Ratio9x16, Ratio9x21, RatioHigh;

    /// For what stands beside a level's board. A long level moves the camera away; on phones, the object then grows and
    /// moves outwards, so that it looks the same on the screen.
    bool ScalesWithCamera = false;

    /// For a sprite that reaches the upper or the lower edge of common phones. On a taller one, it grows from its pivot
    /// until it reaches that edge too.
    bool ReachesEdge = false;

    void OnCreate() override;

private:
    const Change& ChangeFor(AspectRatio ratio) const;
    void GrowToEdge(float screenHeight);
};
