#pragma once

#include "app/input/SceneInputManager.h"

/// Of the home scene, where the back key asks whether to leave the game.
class MainSceneInputManager final : public SceneInputManager {
protected:
    void OnEscapeButtonActivated() override;
    void OnTouchStartedWithoutHit(Vec3 touchPosition) override {}
    void OnTouchEndWithoutHit(Vec3 touchPosition) override {}
};
