#pragma once

#include "app/input/SceneInputManager.h"

/// The input manager of a level, where the back key asks whether to leave.
class GamePlayInputManager final : public SceneInputManager {
protected:
    void OnEscapeButtonActivated() override;
    void OnTouchStartedWithoutHit(Vec3 touchPosition) override {}
    void OnTouchEndWithoutHit(Vec3 touchPosition) override {}
};
