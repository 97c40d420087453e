/*
 * Carries one special item along a Bezier arc that the constructor computes once, in the
 * coordinates of the target's grid. `MeasurePath` splits the arc at its highest point, and both
 * the speed periods and `ShowAt` rely on that split: the item slows and grows on the way up, then
 * speeds up and shrinks on the way down. `Update` waits for the start time, puts the item under
 * the grid's container once, then advances position and picture together.
 */
#include "items/favor/SpecialItemPlacementAnimation.h"

#include "app/resources/ResourcesService.h"
#include "board/grid/Grid.h"
#include "engine/core/Time.h"
#include "items/effects/DirectorsFavorTrailParticleController.h"
#include "items/specials/RocketItem.h"

static constexpr float StartDelay = 0.25f;
static constexpr float StartSpeed = 30, MiddleSpeed = 5, FallSpeed = 7.5f, Acceleration = 42, LimitSpeed = 50;
static constexpr float StartSpeedOffsets[] = {0, 5, -5, 0};
static constexpr float ControlPointMinY = 13, TopScale = 1.5f, GlowScale = 1.1f;
static constexpr int StepCount = 50;

static SteppedBezierCurve MakePath(const SpecialItem& item, const Cell& target) {
    const Vec3 gridPosition = target.Grid.Container->Position();
    const Vec3 from = item.Object()->Position() - gridPosition, to = target.FixedPosition;
    const bool isAbovePresenter = std::abs(to.x + gridPosition.x) < 0.75f;
    // The control point is at least 13 high and at least 7 above the target: a target at y 4 gives
    // 13, one at y 8 gives 15. Targets within 0.75 of world x 0 get 2 more.
    const Vec3 control((from.x + to.x) / 2, std::max(to.y + 7, ControlPointMinY) + (isAbovePresenter ? 2 : 0), 0);
    return SteppedBezierCurve(from, control, to, StepCount);
}

SpecialItemPlacementAnimation::SpecialItemPlacementAnimation(SpecialItem& item, Cell& target, int index)
    : _item(&item), _targetCell(&target), _path(MakePath(item, target)), _startTime(Time::Game() + index * StartDelay) {
    // Must run before the periods are built, since they switch at `_topPointLength`. `index` must
    // be 0 to 3; the items then start 0.25 seconds apart, at speeds 30, 35, 25 and 30.
    MeasurePath();
    _path.SpeedDistancePeriods = {
        std::make_shared<SpeedDistancePeriod>(0, _topPointLength, StartSpeed + StartSpeedOffsets[index], MiddleSpeed,
                                              EaseFunctions::Sinusoidal::In),
        std::make_shared<AcceleratedDistancePeriod>(_topPointLength, std::numeric_limits<float>::max(), FallSpeed,
                                                    Acceleration, LimitSpeed)};
    _path.Speed = 10;
    _initialScale = item.Object()->Scale().x;
    _initialRotation = item.Object()->Rotation();
    // An undecided rocket is drawn slanted. Its new picture starts at that slant and straightens in flight.
    if (auto* const rocket = dynamic_cast<RocketItem*>(&item)) {
        _initialRotation += rocket->SetOrientationAsBoosterItem(target) == RocketItem::Horizontal ? 45 : -45;
        item.Object()->SetRotation(_initialRotation);
    }
    // Brings the angle into -180 to 180, so that the item straightens the short way round: 315
    // becomes -45.
    _initialRotation = std::remainder(_initialRotation, 360.0f);
}

void SpecialItemPlacementAnimation::MeasurePath() {
    for (size_t i = 1; i < _path.WayPoints.size(); ++i) {
        const Vec2 step = (_path.WayPoints[i] - _path.WayPoints[i - 1]).XY();
        if (step.y < 0 && _topPointLength == 0) _topPointLength = _totalPathLength;
        _totalPathLength += step.Length();
    }
}

bool SpecialItemPlacementAnimation::Update() {
    if (Time::Game() < _startTime) return false;
    if (!std::exchange(_isMovementStarted, true)) StartMovement();
    const bool hasLanded = _path.Update();
    _item->Object()->SetLocalPosition(_path.CurrentPosition());
    // Passing the full length on landing makes scale and rotation end at exactly 1 and 0, whatever
    // distance the path has counted.
    ShowAt(hasLanded ? _totalPathLength : std::min(_path.TotalMovedDistance, _totalPathLength));
    return hasLanded;
}

void SpecialItemPlacementAnimation::StartMovement() {
    _item->Object()->SetParent(_targetCell->Grid.Container.Get(), Keep::World);
    const auto burst =
        ResourcesService::Instance().GetTemplate<ParticleController>("UI/DirectorsFavor/DirectorsFavorThrowParticle");
    if (auto* const particle = PoolingExtensions::Spawn(burst, ScopeManager::LevelSessionScope()->ScopeObject())) {
        particle->Object()->SetPosition(_item->Object()->Position());
        particle->Object()->SetLocalScale(2.7f);
        // The whole-number division tilts the burst by thirds: columns 0 to 2 give -6.915, 3 to 5
        // give 0 and 6 to 8 give 6.915.
        particle->Object()->SetLocalRotation(float(_targetCell->Coordinate.x / 3 - 1) * 6.915f);
        particle->Play();
    }
    if (auto* const trail =
            dynamic_cast<DirectorsFavorTrailParticleController*>(_item->PlayDirectorsFavorBoosterTrailParticle())) {
        trail->Object()->SetLocalScale(1);
        _glow = trail->Glow;
    }
}

void SpecialItemPlacementAnimation::ShowAt(float distance) {
    const float topScale = TopScale * _initialScale;
    float scale, glow;
    if (distance < _topPointLength) {
        const float risen = distance / _topPointLength;
        scale = std::lerp(_initialScale, topScale, EaseFunctions::Cubic::In(risen));
        glow = risen / 0.15f;
    } else {
        // `left` runs from 1 at the top to 0 on the cell. An initial scale of 0.8 peaks at 1.2 and
        // is 1.1 halfway down; the glow fades over the last 30% of the fall.
        const float left = 1 - (distance - _topPointLength) / (_totalPathLength - _topPointLength);
        scale = std::lerp(1.0f, topScale, left);
        glow = left / 0.3f;
    }
    _item->Object()->SetLocalScale(scale);
    _item->Object()->SetLocalRotation(_initialRotation * (1 - distance / _totalPathLength));
    if (_glow) _glow->SetLocalScale(GlowScale * EaseFunctions::Sinusoidal::Out(std::min(glow, 1.0f)));
}
