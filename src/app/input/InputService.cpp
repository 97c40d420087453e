#include "app/input/InputService.h"

#include "app/log/LogManager.h"
#include "app/ui/touch/InteractableObject.h"
#include "app/util/SceneObjectExtensions.h"

InputService::InputService()
    : InputController(Scope()->CreateSceneObject("InputContainer")->AddComponent<::InputController>()) {
    InputController->Initialize();
}

void InputService::IgnoreRepetition(const InteractableObject* successor) {
    if (!LastPress) return;
    LastPress->ignoresRepetition = true;
    if (successor) LastPress->objectId = successor->Id;
}

void InputService::LogIgnoredTap(const InteractableObject& button, const std::string& reason) {
    const double pause = Time::Game() - std::exchange(_ignoredTime, Time::Game());
    if (std::exchange(_ignoredObjectId, button.Id) == button.Id && pause < 0.5) return;
    LogManager::LogInfo(LogTag::Input,
                        "Ignored a tap on " + SceneObjectExtensions::GetPath(*button.Object()) + ": " + reason);
}
