/*
 * Builds the arc of this missile in a frame tilted by 15 degrees: the way to the target is turned
 * upright, control points are chosen there, and the results are tilted back.
 */
#include "items/planes/PlaneMissileMagnetSubItem.h"

#include "board/grid/Grid.h"

REGISTER_COMPONENT(PlaneMissileMagnetSubItem);

static Vec2 Tilted(Vec2 v) {
    using Missile = PlaneMissileMagnetSubItem;
    // Turns a vector 15 degrees counterclockwise; Upright is its exact inverse.
    return {v.x * Missile::Cos15 - v.y * Missile::Sin15, v.y * Missile::Cos15 + v.x * Missile::Sin15};
}
static Vec2 Upright(Vec2 v) {
    using Missile = PlaneMissileMagnetSubItem;
    return {v.x * Missile::Cos15 + v.y * Missile::Sin15, v.y * Missile::Cos15 - v.x * Missile::Sin15};
}

std::unique_ptr<SteppedBezierCurve> PlaneMissileMagnetSubItem::CreateSteppedBezierCurve(Vec3 start, int) {
    const Vec3 target = _bezierTargetPosition = TargetCell()->FixedPosition;
    // For a way of (4, 0), upright is about (3.9, -1.0), side is -2 and height is 5, so the first
    // control point swings left by (-3.2, 4.3) and the second passes the target at (4.4, 6.4).
    const Vec2 way = (target - start).XY(), upright = Upright(way);
    const float overshoot = std::abs(way.x) < 2 ? 3.0f : 2.0f, side = upright.x > 0 ? -overshoot : overshoot;
    const float height = std::max(upright.y, 0.0f) + 5;
    Vec2 first = start.XY() + Tilted({side, height}), second = start.XY() + Tilted({upright.x - side, height});

    const float leftmost = TargetCell()->Grid.GridCenter.x + ScreenLeftLimit;
    // Both control points move by the same amount, which keeps their spacing; the two ends of the
    // path stay put.
    const float shift = std::max(leftmost - std::min(first.x, second.x), 0.0f);
    first.x += shift;
    second.x += shift;
    return std::make_unique<SteppedBezierCurve>(start, Vec3(first), Vec3(second), target, BezierIndexCount);
}
