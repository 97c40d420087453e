#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class ActionButton;
class Text;

/// A speech bubble that explains a kind of party. A tap anywhere closes it; it can be shown again.
class PartyInfoBubble : public Component {
public:
    static void Describe(Description<PartyInfoBubble>& d);

    Ref<SceneObject> RelativeContainer;
    Ref<Text> InfoText;
    Ref<ActionButton> CloseButton;  // invisible, and stretched over the screen
    Ref<SceneObject> BubblePoint;   // the tip of the pointer
    Ref<SceneObject> BubbleTop;

    virtual void Initialize(const std::string& text);
    /// Returns the way from the pointer's tip to the bubble's origin, in the world.
    Vec2 GetLocalBubbleOffset() const;
    /// Shows it centred on `x` with its pointer at `y`, or lower if it would leave the screen.
    void ShowAbove(float x, float y);
    void ShowAnimation();
    void CloseAnimation();

private:
    Sequence _showSequence;
    bool _isClosing = false;
};
