/*
 * A scene whose `Initialize` is a coroutine and can span several frames, so callers ask
 * `IsInitialized` whether it has finished.
 */
#pragma once

#include "app/scene/IScene.h"

/// One visit to the selected level, retries included.
class GamePlayScene final : public IScene {
public:
    GamePlayScene();
    ~GamePlayScene() override;

    Routine Initialize(std::function<void()> onSceneScopeCreated) override;
    bool IsInitialized() const override { return _initialized; }
    void OnFocusIn() override {}
    InputManager* GetInputManager() override { return _inputManager.get(); }
    void SetUserFlowState() override;
    void Destroy() override;

private:
    void CreatePool();
    void CreateLevel();

    // Set by the last step of `Initialize`; `Destroy` does not reset it.
    bool _initialized = false;
    std::unique_ptr<InputManager> _inputManager;
};
