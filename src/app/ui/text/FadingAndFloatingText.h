#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class SpriteRenderer;
class Text;

/// A short message that pops up, rises and fades. Plays whenever its object is activated.
class FadingAndFloatingText final : public Component {
public:
    static void Describe(Description<FadingAndFloatingText>& d);

    Ref<::Text> Text;
    Ref<::Text> TextShadow;     // may be null
    Ref<SpriteRenderer> Plate;  // behind the text; may be null

    /// Where it starts, in its parent.
    void SetPosition(Vec3 position) { _origin = position; }
    void SetText(const std::string& text);
    void DoAnimation(float amount, float time, bool waitForFade);
    /// Hides it at once.
    void KillAnimation() { _sequence.Kill(KillMode::Complete); }

    void OnEnable() override { DoAnimation(1, 2, true); }

private:
    Sequence _sequence;
    Vec3 _origin;
};
