#pragma once

#include "app/curves/SteppedBezierCurve.h"

/// Course corrections for things that are thrown onto the board and whose target may move or be lost.
namespace ThrowPath {

/// Moves the end of the path by `offset`, and the way points before it by less and less.
void MoveEnd(PathFollower& path, Vec3 offset);
/// Returns a path to a new target that starts in the direction in which `path` is moving.
SteppedBezierCurve TurnTowards(const PathFollower& path, Vec3 target, int stepCount);

/// Degrees, counter-clockwise from the right.
inline float AngleOf(Vec2 vector) { return std::atan2(vector.y, vector.x) * 180 / Pi; }

}  // namespace ThrowPath
