#pragma once

#include <span>

#include "app/curves/SteppedBezierCurve.h"

class BezierUtils {
public:
    /// Puts a clockwise circle of so many points into the path, which then passes the starting point a second time.
    /// Index -1 is the follower's next one. Answers the path's length up to the point before the circle.
    static float AddLoopToWayPoints(SteppedBezierCurve& bezierCurve, int radius, int startWayPointIndex,
                                    int loopIndexCount);
    static void AddSingleLoop(std::span<Vec3> wayPoints, int loopIndex, Vec3 loopDirectionVector, Vec3 loopStartPoint,
                              float radius, int loopIndexCount);
};
