#include "items/obstacles/generators/ThrowPath.h"

void ThrowPath::MoveEnd(PathFollower& path, Vec3 offset) {
    const int pointsLeft = int(path.WayPoints.size()) - path.NextIndex;
    for (int i = 1; i <= pointsLeft; ++i)
        path.WayPoints[size_t(path.NextIndex - 1 + i)] += offset * (float(i) / float(pointsLeft));
}

SteppedBezierCurve ThrowPath::TurnTowards(const PathFollower& path, Vec3 target, int stepCount) {
    const Vec3 position = path.CurrentPosition();
    const Vec2 heading = path.LastMoveVector.XY().Normalized(), way = (target - position).XY();
    const float reach = std::abs(AngleOf(way - heading)) < 50 ? way.Length() / 2 : way.Length();
    return {position, position + heading * reach, target, stepCount};
}
