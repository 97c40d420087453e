#include "app/input/InputController.h"

#include "app/camera/CameraService.h"
#include "app/log/LogManager.h"
#include "app/util/ExecutionOrderConstants.h"

REGISTER_COMPONENT(InputController);

void InputController::Describe(Description<InputController>& d) {
    d.UpdateOrder(ExecutionOrderConstants::InputController);
}

void InputController::OnCreate() {
    _camera = CameraService::Instance().Camera;
    LogManager::LogInfo(LogTag::Input, "Touch Input initialized.");
}

void InputController::Enable(bool value) {
    _enabled = value;
    _finger.reset();  // its end would be missed
}

void InputController::Update() {
    if (!_enabled) return;
    for (const Touch& touch : Input::Touches()) Follow(touch);
    if (Input::IsBackPressed()) EscapeButtonTriggered.Raise();
}

void InputController::Follow(const Touch& touch) {
    if (touch.phase == TouchPhase::Began && !_finger) _finger = touch.finger;
    if (touch.finger != _finger) return;
    const Vec3 position(_camera->ScreenToWorld(touch.position));
    switch (touch.phase) {
        case TouchPhase::Began: return TouchStarted.Raise(position);
        case TouchPhase::Moved:
        case TouchPhase::Stationary: return TouchMoved.Raise(position);
        case TouchPhase::Ended: _finger.reset(); return TouchEnded.Raise(position);
        case TouchPhase::Cancelled: _finger.reset(); return TouchCancelled.Raise(position);
    }
}
