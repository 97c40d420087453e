#pragma once

#include <span>

#include "app/curves/SteppedBezierCurve.h"

class BezierUtils {
public:
    /// Inserts a clockwise loop into the path, which then passes its starting point twice. Index -1 means the
    /// follower's next way point. Returns the path's length up to the point before the loop.
    static float AddLoopToWayPoints(SteppedBezierCurve& bezierCurve, int radius, int startWayPointIndex,
                                    int loopIndexCount);
    static void AddSingleLoop(std::span<Vec3> wayPoints, int loopIndex, Vec3 loopDirectionVector, Vec3 loopStartPoint,
                              float radius, int loopIndexCount);
};
