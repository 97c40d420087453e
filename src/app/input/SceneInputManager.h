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
    /// Whether this touch is the second or third of several quick taps, of which the first has already closed a dialog.
    /// It is ignored, since it would press what the dialog had covered. Touches elsewhere count at once, and so does a
    /// single tap half a second later. The touch of a second finger that came down on that dialog is ignored too. A
    /// dialog that has just opened ignores taps by itself.
    bool WasMeantForClosedDialog(Vec2 touchPosition) const;
    void AfterTouchEnd(Vec2 touchPosition);

    void RememberStart(Vec2 touchPosition);
    /// Whether the finger is still on what it has pressed. It may roll between areas that pass their touches to the
    /// same object, such as the cubes that a tutorial has lit.
    bool IsOnStart(const InteractableObject* top) const;
    /// Where to look for what is under the finger. A button that slides or pops in moves on under a finger that rests,
    /// and is pressed nevertheless.
    Vec2 FollowStart(Vec2 touchPosition) const;

    Ref<VerticalScrollableArea> _selectedVerticalScrollableArea;
    Ref<InteractableObject> _selectedHitObjectOnStart;
    bool _selectedHitObjectOnStartWaiting = false;  // still expects an end or a cancel
    Vec2 _touchStart, _touchStartOnObject;          // in the world, and on the object
    uint32_t _startInstance = 0;

    bool _isTouchIgnored = false;
    double _lastTapTime = -1;  // also of one that was ignored
    // Of the last touch that was not ignored, so that whoever taps on and on is not ignored for longer.
    bool _hasTouchedDialog = false;
    Vec2 _lastEnd;
    double _lastEndTime = -1;
    int64_t _lastEndFrame = -1;
};
