#pragma once

#include "app/input/SceneInputManager.h"

/// Of a level, where the back key asks whether to leave it.
class GamePlayInputManager final : public SceneInputManager {
protected:
    void OnEscapeButtonActivated() override;
    void OnTouchStartedWithoutHit(Vec3 touchPosition) override {}
    void OnTouchEndWithoutHit(Vec3 touchPosition) override {}
};
