/*
 * Finds the buttons of the open scene and decides whether a finger could press each of them at
 * this moment. PressableButtons keeps those for which FindObstacle returns an empty string, and
 * FindObstacle aims at the point from MiddleOf with the hit test that IsTouchedAt uses too.
 * Nothing is cached here, so an answer holds only until the game moves on, and the pointers are
 * borrowed from the scene's objects.
 */
#include "game/Buttons.h"

#include "app/camera/CameraService.h"
#include "app/dialog/DialogService.h"
#include "app/input/SceneInputManager.h"
#include "app/scene/SceneManager.h"
#include "app/ui/touch/ButtonBase.h"
#include "app/ui/touch/TouchPassArea.h"
#include "engine/core/World.h"
#include "engine/render/SpriteRenderer.h"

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

Vec2 MiddleOf(const ButtonBase& button) {
    const SpriteRenderer* const picture = button.BackgroundSprite.Get();
    return picture && picture->GetSprite() ? picture->Bounds().Center() : button.Object()->Position().XY();
}

// Needs an open scene, since it dereferences SceneInput(). A hit on a TouchPassArea counts as a
// hit on its target.
static const InteractableObject* FindTouchedObject(Vec2 place) {
    const InteractableObject* const hit = SceneInput()->GetHitObject(place, ~0u);
    const auto* const area = dynamic_cast<const TouchPassArea*>(hit);
    return area ? area->TargetInteractable() : hit;
}

static bool IsRestOfPress(Vec2 place) { return dynamic_cast<SceneInputManager&>(*SceneInput()).IsRestOfPress(place); }

bool IsTouchedAt(Vec2 place, const Component& object) {
    return FindTouchedObject(place) == &object && !IsRestOfPress(place);
}

// The checks run from general to particular and the first that applies is reported. The test of
// SceneInput() must stay ahead of FindTouchedObject, which would otherwise dereference null.
std::string FindObstacle(const ButtonBase& button) {
    if (!button.Enabled) return "is disabled";
    if (!SceneInput() || button.CheckInputIsLocked()) return "is locked";
    if (!DialogService::Instance().AreTapsTaken()) return "is on a dialog that has just appeared";
    const Vec2 place = MiddleOf(button);
    if (!CameraService::Instance().IsInBounds(place)) return "is off the screen";
    const InteractableObject* const hit = FindTouchedObject(place);
    if (hit == &button) return IsRestOfPress(place) ? "has come up where something else was pressed just now" : "";
    return hit ? "is covered by " + PathOf(hit->Object()) : "has no touch area at its centre";
}

std::vector<const ButtonBase*> PressableButtons() {
    std::vector<const ButtonBase*> buttons = AllButtons();
    std::erase_if(buttons, [](const ButtonBase* button) { return !FindObstacle(*button).empty(); });
    return buttons;
}
