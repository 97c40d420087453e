#pragma once

#include <string>
#include <vector>

class ButtonBase;
class InputManager;
class SceneObject;

/// Null while no scene is open.
InputManager* SceneInput();
/// As in "/MainSceneUI/Panels/PlayButton".
std::string PathOf(const SceneObject* object);
/// The buttons on all active objects.
std::vector<const ButtonBase*> AllButtons();
/// Says why a finger can't press the button; empty if it can.
std::string FindObstacle(const ButtonBase& button);
std::vector<const ButtonBase*> PressableButtons();
