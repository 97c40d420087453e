#pragma once

#include <functional>

#include "engine/core/Routine.h"

class InputManager;

/// One of the game's two scenes, the home scene or a level. The scene manager makes it when it switches there and
/// destroys it when it leaves.
class IScene {
public:
    virtual ~IScene() = default;
    /// Calls back right after the scene's scope was created.
    virtual Routine Initialize(std::function<void()> onSceneScopeCreated) = 0;
    virtual bool IsInitialized() const = 0;
    virtual void OnFocusIn() = 0;
    virtual InputManager* GetInputManager() = 0;
    virtual void SetUserFlowState() = 0;
    virtual void Destroy() = 0;
};
