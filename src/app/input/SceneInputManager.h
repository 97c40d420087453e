#pragma once

#include <optional>

#include "app/input/InputManager.h"
#include "engine/core/Time.h"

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

    /// Players tap two or three times where they mean once. Quick taps at one place belong to the first of them: once
    /// something else has come up there, also in the next scene, the others press nothing. Nor does a second finger
    /// that was already down then. A tap elsewhere counts at once.
    bool IsRestOfPress(Vec2 touchPosition);

protected:
    virtual void OnEscapeButtonActivated() = 0;
    virtual void OnTouchStartedWithoutHit(Vec3 touchPosition) = 0;
    virtual void OnTouchEndWithoutHit(Vec3 touchPosition) = 0;
    /// Whether scroll areas receive touch moves.
    virtual bool ExceptionalSceneSpecificScrollCheck() const { return true; }
    virtual void AfterTouchMoved(Vec3 touchPosition) {}

private:
    /// Call it before the press takes effect, which may change what lies there.
    void RememberPress(Vec2 touchPosition, const InteractableObject& pressed);
    std::optional<uint32_t> MeaningBelow(Vec2 touchPosition, const InteractableObject& cover);
    void AfterTouchEnd(Vec2 touchPosition);

    void RememberStart(Vec2 touchPosition);
    /// Whether the finger is still on what it has pressed. It may roll between areas that pass their touches to the
    /// same object, such as the cubes that a tutorial has lit.
    bool IsOnStart(const InteractableObject* top) const;
    /// Where to look for what is under the finger. A button that slides or pops in moves on under a finger that rests,
    /// and is pressed nevertheless.
    Vec2 FollowStart(Vec2 touchPosition) const;

    const double _startTime = Time::Game();
    Ref<VerticalScrollableArea> _selectedVerticalScrollableArea;
    // At most one of them is set: an ignored touch selects nothing.
    Ref<InteractableObject> _selectedHitObjectOnStart, _ignoredHitObjectOnStart;
    bool _selectedHitObjectOnStartWaiting = false;  // still expects an end or a cancel
    Vec2 _touchStart, _touchStartOnObject;          // in the world, and on the object
    uint32_t _startInstance = 0;
};
