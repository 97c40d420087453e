#include "app/input/InputService.h"

#include "app/ui/touch/InteractableObject.h"

InputService::InputService()
    : InputController(Scope()->CreateSceneObject("InputContainer")->AddComponent<::InputController>()) {
    InputController->Initialize();
}

void InputService::IgnoreRepetition(const InteractableObject* successor) {
    if (!LastPress) return;
    LastPress->ignoresRepetition = true;
    if (successor) LastPress->objectId = successor->Id;
}
