#pragma once

#include "app/scene/IScene.h"

/// The home scene: the studio with its pages, events and buttons.
class MainScene final : public IScene {
public:
    MainScene();
    ~MainScene() override;

    Routine Initialize(std::function<void()> onSceneScopeCreated) override;
    /// Stays false if the player must update the game first.
    bool IsInitialized() const override { return _initialized; }
    void OnFocusIn() override;
    InputManager* GetInputManager() override { return _inputManager.get(); }
    void SetUserFlowState() override;
    void Destroy() override;

    /// The next `SetUserFlowState` does nothing: one dialog closes and another opens at once.
    void DisableStateSetOnce() { _disableStateSetOnce = true; }
    /// Sends the requests that are due whenever the home scene opens.
    void SendBackendCommands();

    /// The home flow tasks run.
    bool IsMainSceneInitializeLaneActivated = false;

private:
    void CreateUI();
    /// Returns whether the player must update the game.
    bool RegisterUpdateTasks();

    bool _initialized = false;
    bool _disableStateSetOnce = false;
    std::unique_ptr<InputManager> _inputManager;
};
