#pragma once

#include "app/ui/touch/InteractableObject.h"

class SpriteRenderer;

/// What shrinks while a button is held.
NAMED_ENUM(ScaleMode, BackgroundSprite = 0, WholeObject = 1);

/// Shrinks while it is held, and acts when it is released under the finger that pressed it.
class ButtonBase : public InteractableObject {
public:
    static void Describe(Description<ButtonBase>& d);

    /// Its sorting decides which button is hit.
    Ref<SpriteRenderer> BackgroundSprite;
    ::ScaleMode ScaleMode = ::ScaleMode::BackgroundSprite;
    Vec2 PressScaleRatio{0.95f, 0.95f};
    /// Called on press and again on release.
    std::function<bool()> CheckInputIsLocked = DefaultCheckInputIsLocked;

    /// Whether the scene's interface is locked.
    static bool DefaultCheckInputIsLocked();
    /// Sets the scale of the part that shrinks on a press.
    void SetScale(Vec2 scale);
    /// The same, and the button returns to it after a press. Without this call it returns to the scale of its creation.
    void SetRestingScale(Vec2 scale);

    int GetOrder() const override;
    void SetLayer() override;
    void OnCreate() override;
    void OnStart() override;

    /// What the button does.
    virtual void Invoke(Vec2 touchPosition) = 0;
    virtual void Started(Vec2 touchPosition);
    virtual void Ended(Vec2 touchPosition);
    virtual void Canceled(Vec2 touchPosition);

protected:
    Ref<SceneObject> _spriteTransform;
    Vec2 _defaultScale{1, 1};  // unpressed
};
