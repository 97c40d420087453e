#include "app/input/InputService.h"

InputService::InputService()
    : InputController(Scope()->CreateSceneObject("InputContainer")->AddComponent<::InputController>()) {
    InputController->Initialize();
}
