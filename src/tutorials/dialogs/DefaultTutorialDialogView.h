#pragma once

#include "engine/core/SceneObject.h"

class ActionButton;

/// The speech bubble of a `DefaultTutorialDialog`.
class DefaultTutorialDialogView final : public Component {
public:
    static void Describe(Description<DefaultTutorialDialogView>& d);

    Ref<SpriteRenderer> Bubble;
    Ref<SceneObject> TriangleTransform;  // the bubble's pointer, on its upper edge
    Ref<Text> TutorialText;
    Ref<SceneObject> ContinueButtonContainer;  // on its lower edge, hidden at first
    Ref<ActionButton> ContinueButton;
    Ref<Text> ContinueText;
    float TwoLineHeight = 0, ThreeLineHeight = 0;
    float ContinueRoom = 0;  // how much the bubble grows downwards to carry the button

    void ShowContinueButton(bool show);
    /// Makes room for 2 or 3 lines of text; other counts change nothing.
    void SetDialogSize(int lineCount);
};
