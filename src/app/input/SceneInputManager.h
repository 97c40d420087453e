#pragma once

#include "app/input/InputManager.h"

class DialogBase;
class VerticalScrollableArea;

/// Routes a touch to the object on which it began, and to the scroll area below that.
class SceneInputManager : public InputManager {
public:
    void TouchStarted(Vec3 touchPosition) override;
    void TouchMoved(Vec3 touchPosition) override;
    void TouchEnded(Vec3 touchPosition) override;
    void TouchCancelled(Vec3 touchPosition) override;
    /// Does nothing while a dialog is open or the scene changes.
    void EscapeButtonTriggered() override;

protected:
    virtual void OnEscapeButtonActivated() = 0;
    virtual void OnTouchStartedWithoutHit(Vec3 touchPosition) = 0;
    virtual void OnTouchEndWithoutHit(Vec3 touchPosition) = 0;
    /// Whether scroll areas receive touch moves.
    virtual bool ExceptionalSceneSpecificScrollCheck() const { return true; }
    virtual void AfterTouchMoved(Vec3 touchPosition) {}

private:
    /// Whether this touch is the rest of a double tap that has already closed a dialog. It is ignored, since it would
    /// press what the dialog had covered. A dialog that has just opened ignores taps by itself.
    bool IsRestOfDoubleTap(Vec2 touchPosition) const;
    void AfterTouchEnd(Vec2 touchPosition);

    Ref<VerticalScrollableArea> _selectedVerticalScrollableArea;
    Ref<InteractableObject> _selectedHitObjectOnStart;
    bool _selectedHitObjectOnStartWaiting = false;  // still expects an end or a cancel
    bool _isTouchIgnored = false;
    // Of the last touch that was not ignored, so that whoever taps on and on is not ignored for longer.
    bool _hasTouchedDialog = false;
    Vec2 _lastEnd;
    double _lastEndTime = -1;
};
