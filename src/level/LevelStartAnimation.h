#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/Routine.h"

/// Board and panels slide in when a level opens; nothing falls and no tap counts until they stand.
class LevelStartAnimation {
public:
    Routine PlayShowAnimation();
    void Destroy() { _showSequence.Kill(); }

private:
    Sequence _showSequence;
};
