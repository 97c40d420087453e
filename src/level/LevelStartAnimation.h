#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/Routine.h"

/// Slides in the board and panels when a level opens. Falls and taps are locked until they arrive.
class LevelStartAnimation {
public:
    Routine PlayShowAnimation();
    void Destroy() { _showSequence.Kill(); }

private:
    Sequence _showSequence;
};
