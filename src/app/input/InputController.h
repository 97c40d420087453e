#pragma once

#include <optional>

#include "engine/core/Event.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"

/// Turns one touch at a time, of a finger or the mouse, and the back key into events. Other fingers are ignored until
/// the followed one is lifted. Lives as long as the application.
class InputController final : public Component {
public:
    static void Describe(Description<InputController>& d);

    // Positions are in world space.
    Event<Vec3> TouchStarted, TouchEnded;
    /// Raised in every frame of a touch, also while the finger rests: lists measure its speed in these calls.
    Event<Vec3> TouchMoved;
    /// The system took the touch away.
    Event<Vec3> TouchCancelled;
    Event<> EscapeButtonTriggered;

    void Initialize() { Enable(true); }
    void Enable(bool value);

    void OnCreate() override;
    void Update() override;

private:
    void Follow(const Touch& touch);

    Ref<Camera> _camera;
    std::optional<int> _finger;  // the followed one
    bool _enabled = false;
};
