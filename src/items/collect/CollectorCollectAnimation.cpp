/*
 * Plans a cube's path to its collector: one arc if the group creates a special item, otherwise a
 * drop below the group and then an arc, delayed by column.
 */
#include "items/collect/CollectorCollectAnimation.h"

#include "items/collect/CubeCollectAnimation.h"

static SteppedBezierCurve MakeArc(Vec3 from, Vec3 to, float dip, int steps) {
    // At distance 10 and dip 0.75 the middle point lies 7.5 below the point 2 units along the
    // line.
    return {from, from + (to - from) * 0.2f - Vec2(0, dip * Distance(from, to)), to, steps};
}

PathCollectAnimation::Flight CollectorCollectAnimation::PlanFlight(Vec3 endPosition) const {
    const Vec3 start = Target->Position();
    float speed = 13, delay = _startDelay;
    SteppedBezierCurve path = MakeArc(start, endPosition, 0.75f, StepCount);
    if (!_canCreateSpecialItem) {
        const float rows = _settings ? _settings->RowsBelow(Target->LocalPosition()) : 0;
        delay = _settings ? 0.04f * _settings->ColumnsBefore(Target->LocalPosition(), endPosition) : 0;
        const Vec3 drop = start - Vec2(0, rows + 2.2f);
        if (Distance(drop, endPosition) < 3) speed = 11;
        std::vector<Vec3> wayPoints = MakeArc(drop, endPosition, 0.5f, StepCount).WayPoints;
        // The arc begins at the drop point, so the cube's own position goes in front.
        wayPoints.insert(wayPoints.begin(), start);
        path = SteppedBezierCurve(std::move(wayPoints));
    }
    // Set only now, as the assignment above replaces the whole path.
    path.Speed = speed;
    const float duration = path.Length() / speed;
    return {std::move(path), delay, 0.75f, duration};
}
