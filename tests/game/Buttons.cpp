#include "game/Buttons.h"

#include "app/camera/CameraService.h"
#include "app/input/InputManager.h"
#include "app/scene/SceneManager.h"
#include "app/ui/touch/ButtonBase.h"
#include "engine/core/World.h"

InputManager* SceneInput() {
    const std::shared_ptr<IScene>& scene = SceneManager::Instance().ActiveScene;
    return scene ? scene->GetInputManager() : nullptr;
}

std::string PathOf(const SceneObject* object) { return object ? PathOf(object->Parent()) + "/" + object->Name() : ""; }

std::vector<const ButtonBase*> AllButtons() {
    std::vector<const ButtonBase*> buttons;
    for (const SceneObject* const root : World::Get().Roots())
        for (const ButtonBase* const button : root->GetComponentsBelow<ButtonBase>()) buttons.push_back(button);
    return buttons;
}

std::string FindObstacle(const ButtonBase& button) {
    if (!button.Enabled) return "is disabled";
    if (!SceneInput() || button.CheckInputIsLocked()) return "is locked";
    const Vec2 place = button.Object()->Position().XY();
    if (!CameraService::Instance().IsInBounds(place)) return "is off the screen";
    const InteractableObject* const hit = SceneInput()->GetHitObject(place, ~0u);
    if (hit == &button) return "";
    return hit ? "is covered by " + PathOf(hit->Object()) : "has no touch area at its centre";
}

std::vector<const ButtonBase*> PressableButtons() {
    std::vector<const ButtonBase*> buttons = AllButtons();
    std::erase_if(buttons, [](const ButtonBase* button) { return !FindObstacle(*button).empty(); });
    return buttons;
}
