#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class ActionButton;
class BoxCollider;
class Text;

/// Makes the whole screen a button that skips the win animations. New players also see a hint text. The tap that was
/// meant for the board must not skip them, so it takes no touch that begins in its first moment.
class TapToSkip final : public Component {
public:
    static void Describe(Description<TapToSkip>& d);

    Ref<ActionButton> TapToSkipButton;
    Ref<BoxCollider> TapToSkipCollider;
    Ref<::Text> Text;

    void Initialize(std::function<void()> tapToSkipAction);
    void OnStart() override;
    void OnDestroy() override { _textTweener.Kill(); }

private:
    void PlaceText();
    Tween _textTweener;
};
