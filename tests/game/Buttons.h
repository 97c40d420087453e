#pragma once

#include <string>
#include <vector>

class ButtonBase;
class Component;
class InputManager;
class SceneObject;

/// Null while no scene is open.
InputManager* SceneInput();
/// As in "/MainSceneUI/Panels/PlayButton".
std::string PathOf(const SceneObject* object);
/// The buttons on all active objects.
std::vector<const ButtonBase*> AllButtons();
/// Where a finger aims: the middle of what the player sees of the button. Its touch area may lie elsewhere.
Vec2 MiddleOf(const ButtonBase& button);
/// Whether that place takes touches for the object, itself or through a tutorial's pass area.
bool IsTouchedAt(Vec2 place, const Component& object);
/// Says why a finger can't press the button; empty if it can.
std::string FindObstacle(const ButtonBase& button);
std::vector<const ButtonBase*> PressableButtons();
