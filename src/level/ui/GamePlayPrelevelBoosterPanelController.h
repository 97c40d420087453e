#pragma once

#include "app/NotBuiltYet.h"
#include "engine/core/SceneObject.h"

/// Offers the boosters that are placed before the first move.
class GamePlayPrelevelBoosterPanelController : public Component {
public:
    static void Describe(Description<GamePlayPrelevelBoosterPanelController>& d) { NOT_BUILT_YET("pre-level booster panel"); }
    void OnLevelStart() {}
};
