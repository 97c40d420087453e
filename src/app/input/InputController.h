#pragma once

#include "app/input/IUserInput.h"
#include "engine/core/Event.h"
#include "engine/render/Camera.h"

/// Turns the first finger, or the mouse, and the back key into events. Lives as long as the application.
class InputController final : public Component {
public:
    static void Describe(Description<InputController>& d);

    // Positions are in world space.
    Event<Vec3> TouchStarted, TouchMoved, TouchEnded;
    /// The system took the touch away.
    Event<Vec3> TouchCancelled;
    Event<> EscapeButtonTriggered;

    void Initialize() { Enable(true); }
    void Enable(bool value) { _enabled = value; }
    /// Returns pixels.
    Vec2 GetTouchPosition() const { return _inputService->GetTouchPosition(); }

    void OnCreate() override;
    void Update() override;

private:
    Ref<Camera> _camera;
    std::unique_ptr<IUserInput> _inputService;
    bool _enabled = false;
};
