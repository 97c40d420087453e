#pragma once

#include "app/NotBuiltYet.h"
#include "engine/core/Routine.h"

/// Board and panels slide in when a level opens.
class LevelStartAnimation {
public:
    Routine PlayShowAnimation() {
        NOT_BUILT_YET("level-start animation");
        co_return;
    }
    void Destroy() {}
};
