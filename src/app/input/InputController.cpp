#include "app/input/InputController.h"

#include "app/camera/CameraService.h"
#include "app/log/LogManager.h"
#include "app/platform/Constants.h"
#include "app/util/ExecutionOrderConstants.h"

REGISTER_COMPONENT(InputController);

void InputController::Describe(Description<InputController>& d) {
    d.UpdateOrder(ExecutionOrderConstants::InputController);
}

void InputController::OnCreate() {
    _camera = CameraService::Instance().Camera;
    if (Constants::IsEditor || Constants::IsStandalone || Constants::IsWebGL) {
        _inputService = std::make_unique<MouseInput>();
        LogManager::LogInfo(LogTag::Input, "Mouse Input initialized.");
    } else {
        _inputService = std::make_unique<TouchInput>();
        LogManager::LogInfo(LogTag::Input, "Touch Input initialized.");
    }
}

void InputController::Update() {
    if (!_enabled) return;
    if (const TouchState state = _inputService->GetTouchState(); state != TouchState::None) {
        const Vec3 position(_camera->ScreenToWorld(GetTouchPosition()));
        switch (state) {
            case TouchState::Started: TouchStarted.Raise(position); break;
            case TouchState::Moved: TouchMoved.Raise(position); break;
            case TouchState::Ended: TouchEnded.Raise(position); break;
            case TouchState::Cancelled: TouchCancelled.Raise(position); break;
            case TouchState::None: break;
        }
    }
    if (Input::IsBackPressed()) EscapeButtonTriggered.Raise();
}
