/*
 * Wait objects that are built once for the whole program, and a frame wait that is built on each
 * call.
 */
#pragma once

#include "engine/core/Routine.h"

/// Waits that many routines share.
class RoutineConstants {
public:
    static inline const Wait PointOneSecond = Seconds(0.1);
    static inline const Wait PointTwoSeconds = Seconds(0.2);
    static inline const Wait PointFiveSeconds = Seconds(0.5);
    static inline const Wait OneSecond = Seconds(1);
    static Wait WaitForFrames(uint32_t frameCount) { return Frames(int(frameCount)); }
};
