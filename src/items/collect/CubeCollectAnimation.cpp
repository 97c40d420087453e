/*
 * Moves cubes to their goal in two legs, a straight drop and a quadratic Bezier curve. The
 * settings record the extent of the group once, and AppendAnimation derives each cube's depth and,
 * unless a special item is created, its delay from them. Without settings, rows and columns count
 * as 0.
 */
#include "items/collect/CubeCollectAnimation.h"

#include "board/grid/Cell.h"
#include "items/ItemBase.h"

CubeCollectAnimationSettings::CubeCollectAnimationSettings(const std::vector<ItemBase*>& group) {
    for (const ItemBase* item : group) {
        const Cell* const cell = item->LogicalCell();
        if (!cell) continue;
        const GridPoint place = cell->Coordinate;
        const Vec2 position = cell->LogicalItem()->Object()->Position().XY();
        // Compared with the old MinX and MaxX, so this must come before their update. Of several
        // cubes in an outer column the first one counts.
        if (place.x < MinX) _mostLeft = position;
        if (place.x > MaxX) _mostRight = position;
        MinX = std::min(MinX, place.x);
        MaxX = std::max(MaxX, place.x);
        MinY = std::min(MinY, place.y);
        MaxY = std::max(MaxY, place.y);
    }
}

bool CubeCollectAnimationSettings::IsStartFromLeft(Vec3 targetPosition) const {
    return Distance(_mostLeft, targetPosition.XY()) <= Distance(_mostRight, targetPosition.XY());
}

float CubeCollectAnimationSettings::ColumnsBefore(Vec3 localPosition, Vec3 targetPosition) const {
    // In columns 2 to 5 a cube at x = 4 has 2 columns before it from the left and 3 - 2 = 1 from
    // the right.
    const float fromLeft = localPosition.x - float(MinX);
    return IsStartFromLeft(targetPosition) ? fromLeft : float(MaxX - MinX) - fromLeft;
}

void CubeCollectAnimation::AppendAnimation(Vec3 endPosition) {
    const Vec3 start = Target->Position();
    const float rows = _settings ? _settings->RowsBelow(Target->LocalPosition()) : 0;
    const float columns = _settings ? _settings->ColumnsBefore(Target->LocalPosition(), endPosition) : 0;
    if (_canCreateSpecialItem)
        CollectSequence.SetDelay(_startDelay);
    else if (columns > 0)
        CollectSequence.SetDelay(columns * CollectDelayMultiplier);

    // A cube 2 rows above the lowest drops 3.8 and the lowest 1.8, so both reach the same level.
    const float depth = rows + 1.8f;
    const Vec2 drop(start.x, start.y - depth), end = endPosition.XY();
    const float sideways = (start.x - end.x) * 0.25f;
    // The control point lies a quarter of the way towards the goal, but at least 0.6 to the side;
    // with the goal straight above it lies to the left.
    const Vec2 control(start.x - std::copysign(std::max(std::abs(sideways), 0.6f), sideways), drop.y - (rows + 0.5f));

    const float dropDuration = depth * 0.075f,
                curveDuration = (Distance(drop, control) + Distance(end, control)) * SpeedEffect;
    CollectSequence.Append(MoveWorldTo(Target, drop, dropDuration));
    CollectSequence.Join(ScaleTo(Target, 0.725f, dropDuration + curveDuration));
    const auto follow = [target = Target, drop, control, end](float t) {
        target->SetPosition(Lerp(Lerp(drop, control, t), Lerp(control, end, t), t));
    };
    CollectSequence.Insert(dropDuration, TweenValue(0.f, 1.f, curveDuration, follow, Target).SetEase(Ease::OutQuad));
}
