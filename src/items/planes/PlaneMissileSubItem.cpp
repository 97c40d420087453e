/*
 * Flies a missile along a Bezier curve and hits the cell where it ends. The target must be set
 * before the launch, because the curve is built from its cell. UpdatePosition then advances the
 * missile, follows or replaces the target, and returns true once it has arrived and its effect has
 * been triggered. The curve's last way point and _bezierTargetPosition have to stay equal, since
 * every bend is measured from that position. The effect passes the logic hold to a coroutine, so
 * the hits don't depend on the missile object, which can go back to its pool.
 */
#include "items/planes/PlaneMissileSubItem.h"

#include "app/resources/ResourcesService.h"
#include "app/ui/Sorting.h"
#include "app/ui/effects/ParticleController.h"
#include "app/util/LockHolds.h"
#include "board/Level.h"
#include "board/LevelActionService.h"
#include "board/StateService.h"
#include "board/grid/Grid.h"
#include "board/planes/PlaneMachineService.h"
#include "data/stores/GeneralDao.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/animation/Animator.h"
#include "engine/render/SpriteRenderer.h"
#include "items/FloorItem.h"

REGISTER_COMPONENT(PlaneMissileSubItem);

static constexpr float ArcHeight = 5;
static constexpr float LeftLimit = -6, RightLimit = 5.25f;  // of the arc, from the middle of the board
static constexpr float RetargetControlDistance = 8, RetargetMiddleDistance = 4, RetargetAcceleration = 12,
                       RetargetLimitSpeed = 12;

void PlaneMissileSubItem::Describe(Description<PlaneMissileSubItem>& d) {
    FIELDS(_missile, _shadow);
    FIELD(_animator).Optional();
}

PlaneMissileSubItem::PlaneMissileSubItem() = default;
PlaneMissileSubItem::~PlaneMissileSubItem() = default;

// ---- launch ----

void PlaneMissileSubItem::SetTargetItem(ItemBase& targetItem) {
    ItemBase* const root = targetItem.RootItem();
    _targetCell = root->LogicalCell();
    // A cube may fall away from over the floor item that the missile is after.
    FloorItem* const floor =
        root == &targetItem && root->ItemType == ItemType::CubeItem ? _targetCell->FloorItem() : nullptr;
    _targetItem = floor ? floor : root;
}

void PlaneMissileSubItem::Initialize(Vec3 startPosition, ItemBase& targetItem) {
    SetTargetItem(targetItem);
    // Number 0 adds no sideways offset, and the call is virtual, so a subclass's own launch runs
    // as well.
    Initialize(startPosition, 0);
}

void PlaneMissileSubItem::Initialize(Vec3 start, int missileCreationOrder) {
    if (GeneralDao::PlaneTargetCrossShow()) ShowTargetCross();
    // Must precede the curve, which begins at this point. Number -1 starts 0.3 to the left, and
    // its first control point lies another 2 to the left of that.
    start.x += float(missileCreationOrder) * CreatePositionOffset;
    _bezierCurve = CreateSteppedBezierCurve(start, missileCreationOrder);
    SetSpeedChangePeriods();
    Object()->SetLocalPosition(start);
    SetHeading(_bezierCurve->LastMoveVector);
    _shadow->SetLocalPosition(Vec2(0, ShadowDropHeight));
    _logicHold = StateService::Instance().LogicLock.Hold();
    if (_animator) _animator->PlayAt("Launch", 0);
    _trailParticle = InstantiateTrailParticle(_missile.Get());
    if (_trailParticle) _trailParticle->Play();
    _audioSource = AudioService::Instance().CreateAndPlayExternal(Object(), AudioTag::Item_PlaneMissile_Loop, true);
}

void PlaneMissileSubItem::ShowTargetCross() {
    // A child of the grid container and not of the missile, so it can stand on the target in board
    // coordinates; Remove therefore has to destroy it separately.
    SceneObject* const cross = CreateObject("TargetCross", _targetCell->Grid.Container.Get());
    auto* const renderer = cross->AddComponent<SpriteRenderer>();
    renderer->SetSprite(Load<Sprite>("Sprites/PrimitiveShapes/cross"));
    renderer->SetLayerId(SortingLayerUtils::UiLayerId);
    cross->SetLocalScale(0.8f);
    cross->SetLocalPosition(_targetCell->FixedPosition);
    _targetCross = cross;
}

ParticleController* PlaneMissileSubItem::InstantiateTrailParticle(SceneObject* parent) {
    return PoolingExtensions::Spawn(ResourcesService::Instance().GetTemplate<ParticleController>(TrailPath()), parent);
}

// ---- the path ----

std::unique_ptr<SteppedBezierCurve> PlaneMissileSubItem::CreateSteppedBezierCurve(Vec3 start,
                                                                                  int missileCreationOrder) {
    const Grid& grid = _targetCell->Grid;
    const Vec3 target = _bezierTargetPosition = _targetCell->FixedPosition;
    const float center = grid.GridCenter.x, distance = target.x - start.x, side = distance >= 0 ? 1.0f : -1.0f;
    // With a grid height of 10 the cap is 14: a start at 1 and a target at 3 give a height of 8,
    // while a target at 11 gives 14 and not 16.
    const float height = std::min(std::max(target.y, start.y) + ArcHeight,
                                  float(grid.Height) * 0.5f + RocketControlPointsHeightChangeLimit);
    float first = start.x + CreateControlPoint1Offset * float(missileCreationOrder);
    float second = target.x + side * (std::abs(distance) < 2 ? 3.0f : 2.0f);  // it overshoots and comes back
    // Keeps the arc from becoming too narrow. With the center at 4, a start x of 4, a target x of
    // 5 and number 1, the points are 6 and 8. The second moves out to 10, which is 0.75 past the
    // right limit of 9.25, so both shift back to 5.25 and 9.25. Checking the second point alone is
    // enough, as it is the outer one on the side it was pushed to.
    if (std::abs(first - second) < ControlPointsGap) {
        const bool isToTheLeft = first > second;
        second = first + (isToTheLeft ? -ControlPointsGap : ControlPointsGap);
        const float shift =
            isToTheLeft ? std::max(center + LeftLimit - second, 0.0f) : std::min(center + RightLimit - second, 0.0f);
        first += shift;
        second += shift;
    }
    return std::make_unique<SteppedBezierCurve>(start, Vec3(first, height, 0), Vec3(second, height, 0), target,
                                                BezierIndexCount);
}

void PlaneMissileSubItem::SetSpeedChangePeriods() {
    const std::vector<Vec3>& wayPoints = _bezierCurve->WayPoints;
    float length = 0, toTop = -1;
    for (size_t i = 1; i < wayPoints.size(); ++i) {
        // Tested before the segment is added, so this is the length up to the point where the
        // first descent begins. A path that never descends leaves -1, which becomes 0 below and
        // gives the climb no length.
        if (toTop < 0 && wayPoints[i].y < wayPoints[i - 1].y) toTop = length;
        length += Distance(wayPoints[i - 1], wayPoints[i]);
    }
    toTop = std::max(toTop, 0.0f);
    _totalDistance = length;
    _bezierCurve->Speed = 10 * _speedFactor;
    // The speed factor scales the climb only. At a factor of 1 the climb ends at 9, the speed at
    // which the dive begins. The dive has no end distance, because BendPath can make the path
    // longer than it was when measured here.
    _bezierCurve->SpeedDistancePeriods = {
        std::make_shared<SpeedDistancePeriod>(0, toTop, StartSpeed * _speedFactor, MiddleSpeed * _speedFactor),
        std::make_shared<AcceleratedDistancePeriod>(toTop, std::numeric_limits<float>::max(), InitialSpeed,
                                                    Acceleration, LimitSpeed)};
}

// ---- the flight ----

bool PlaneMissileSubItem::UpdatePosition() {
    // Comes before the curve is advanced, because a search for a new target may replace the curve.
    const Vec3 target = TrackTarget();
    if (_targetCross) _targetCross->SetLocalPosition(target);
    if (_bezierCurve->Update()) {
        TargetReached(target);
        return true;
    }
    const Vec3 position = _bezierCurve->CurrentPosition();
    Object()->SetLocalPosition(position);
    SetHeading(_bezierCurve->LastMoveVector);

    const float toTarget = Distance(position, _bezierTargetPosition) - MissileHitOffset;
    // Both tests are needed: a missile launched right beside its target is within 0.5 of it at
    // once, but still has its whole arc to fly.
    if (_totalDistance - _bezierCurve->TotalMovedDistance < MissileHitOffset && toTarget <= 0) {
        TargetReached(target);
        return true;
    }
    // The shadow closes in as the missile comes down: with toTarget at 1.5 it is at half its drop
    // height, and at 0 it meets the missile.
    if (toTarget < MissileDescendingDistance)
        _shadow->SetLocalPosition(Vec2(0, ShadowDropHeight * std::max(toTarget, 0.0f) / MissileDescendingDistance));
    // Done after the arrival tests, so the bent way points count from the next step on.
    BendPath(target);
    return false;
}

/// Returns the target's current position.
Vec3 PlaneMissileSubItem::TrackTarget() {
    const Vec3 cellPosition = _targetCell->FixedPosition;
    if (ItemBase* const item = _targetItem.Get(); item && item->IsMissileTargetable()) {
        // The physical cell is preferred, and an item that has neither cell leaves the last known
        // one in place, so the cell doesn't become null here.
        if (Cell* const cell = item->PhysicalCell() ? item->PhysicalCell() : item->LogicalCell()) _targetCell = cell;
        return item->GetLocalPosition();
    }
    // A failed search is not repeated. The missile then flies on to the last cell, and the item is
    // forgotten so that it can't be followed again.
    if (_shouldCheckForNextTarget && !FindNewTarget()) {
        _shouldCheckForNextTarget = false;
        _targetItem = {};
    }
    return cellPosition;
}

void PlaneMissileSubItem::SetHeading(Vec3 direction) {
    const float heading = Heading(direction);
    _missile->SetRotation(heading);
    _shadow->SetRotation(heading);
}

/// The end of the path moves with the target, the way points before it less and less.
void PlaneMissileSubItem::BendPath(Vec3 targetPosition) {
    // If four way points remain and the target drops by 1, they drop by 0.25, 0.5, 0.75 and 1. The
    // path thus stays smooth near the missile and still ends exactly on the target. Way points
    // already passed are left alone.
    const Vec3 offset = targetPosition - _bezierTargetPosition;
    const int next = _bezierCurve->NextIndex, count = int(_bezierCurve->WayPoints.size()) - next;
    for (int i = 1; i <= count; ++i)
        _bezierCurve->WayPoints[size_t(next + i - 1)] += offset * (float(i) / float(count));
    _bezierTargetPosition = targetPosition;
}

bool PlaneMissileSubItem::FindNewTarget() {
    // Clear the cell, so that this missile's own hit isn't subtracted when choosing a new target.
    Cell* const previous = std::exchange(_targetCell, nullptr);
    ItemBase* const target = PlaneMachineService::Instance().GetSuitableTarget();
    if (!target) {
        // Arrival and the effect dereference the cell, so a failed search has to put it back.
        _targetCell = previous;
        return false;
    }
    SetTargetItem(*target);
    // Heading, speed and position are read from the old curve before it is replaced, so the
    // missile turns without a jump. Heading straight up at (0, 5) towards (6, 1), it gets control
    // points at (0, 13) and (3, 7).
    const Vec2 direction = _bezierCurve->LastMoveVector.XY().Normalized();
    const float speed = _bezierCurve->Speed;
    const Vec3 position = _bezierCurve->CurrentPosition(), end = _bezierTargetPosition = _targetCell->FixedPosition;
    _bezierCurve = std::make_unique<SteppedBezierCurve>(position, position + direction * RetargetControlDistance,
                                                        (position + end) / 2 + direction * RetargetMiddleDistance, end,
                                                        BezierIndexCount);
    // One period spans the whole new path and begins at the current speed, so there is no second
    // climb.
    _bezierCurve->SpeedDistancePeriods.push_back(std::make_shared<AcceleratedDistancePeriod>(
        0, _bezierCurve->Length(), speed, RetargetAcceleration, RetargetLimitSpeed));
    return true;
}

// ---- arrival ----

void PlaneMissileSubItem::TargetReached(Vec3 position) {
    // Arrival may be declared up to 0.5 short of the end, so the missile is first put exactly on
    // the target.
    Object()->SetLocalPosition(position);
    TriggerPlaneEffect();
    StopLoopAudio();
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Heavy);
    AudioService::Instance().Play(AudioTag::Item_PlaneMissile_Explode);
}

void PlaneMissileSubItem::ReleaseTrailParticle() {
    ParticleController* const trail = _trailParticle.Get();
    // Cleared first, so that Remove doesn't recycle a trail that is already fading out by itself.
    _trailParticle = nullptr;
    if (!trail) return;
    trail->StopEmitting();
    // Under the missile it would vanish together with it.
    trail->Object()->SetParent(_targetCell->Grid.ParticleContainer.Get());
    trail->WaitAndRecycle(TrailRecycleTime);
}

void PlaneMissileSubItem::PlayExplodeParticle(const char* path) {
    ParticleController* const particle = PoolingExtensions::Spawn(
        ResourcesService::Instance().GetTemplate<ParticleController>(path), _targetCell->Grid.ParticleContainer.Get());
    if (!particle) return;
    particle->Object()->SetLocalPosition(_targetCell->FixedPosition);
    particle->Play();
}

// A free function, because HitCells needs the test at a time when it has no missile to ask.
static bool IsFloorBare(const Cell& cell) { return !cell.PhysicalItem() && cell.FloorItem(); }
bool PlaneMissileSubItem::IsFloorBare() const { return ::IsFloorBare(*_targetCell); }

struct CellHit {
    Cell* cell;
    Remembered<ItemBase> item;  // that was there when the missile arrived
};

// Both parameters are taken by value, so they live in the coroutine across its waits. The first
// entry must be the target cell, and the list must not be empty.
static Routine HitCells(std::vector<CellHit> hits, LockHold logic) {
    co_await Seconds(PlaneMissileSubItem::WaitMillisecondsBeforeExplode);
    // Judged once, after the wait and before any hit, from the target cell alone; the neighbours
    // use the same answer.
    const bool forceFloor = IsFloorBare(*hits[0].cell);
    const ExecuteBy executeBy(ExecuteType::Plane, ExecuteClass::Booster);
    LockHolds cellLocks;
    for (const auto& [cell, remembered] : hits) {
        ItemBase* const item = remembered.Get();
        Cell* const hitCell = item && !item->Removed ? item->PhysicalCell() : cell;  // it may have fallen on meanwhile
        if (hitCell) hitCell->TryExecutePhysicalItem(executeBy, forceFloor);
        // The lock goes on the cell that was aimed at, even if its item was hit further down.
        cellLocks.Add(cell->FallLockCounter);
    }
    co_await Seconds(PlaneMissileSubItem::WaitMillisecondsAfterExplode);
    // Both locks are given up before the event is raised, so listeners don't find them still held
    // by this missile.
    cellLocks.Release();
    logic.Release();
    LevelActionService::Instance().OnMissileHit.Raise();
}

void PlaneMissileSubItem::TriggerPlaneEffect() {
    ReleaseTrailParticle();
    PlayExplodeParticle("ItemParticles/PlaneDefaultSubItemExplodeParticle");
    // Items are noted now, because they may move during the wait before the hits.
    std::vector<CellHit> hits{{_targetCell, _targetCell->PhysicalItem()}};
    for (Cell* const neighbor : _targetCell->MatchNeighbors) hits.push_back({neighbor, neighbor->PhysicalItem()});
    // The task belongs to the level session and owns the hold, so recycling the missile neither
    // stops the hits nor frees the logic early.
    ScopeManager::LevelSessionScope()->CreateTask(HitCells(std::move(hits), std::move(_logicHold)));
}

// ---- teardown ----

void PlaneMissileSubItem::StopLoopAudio() {
    AudioSource* const source = _audioSource.Get();
    // Clearing the reference makes a second call harmless: this runs on arrival and again from
    // Remove.
    _audioSource = nullptr;
    if (!source) return;
    if (AudioService* const audio = AudioService::Find()) audio->RemoveExternal(source);
    ::Destroy(source);
}

void PlaneMissileSubItem::Remove() {
    if (_targetCross) ::Destroy(_targetCross.Get());
    _targetCross = nullptr;
    StopLoopAudio();
    if (_trailParticle) PoolingExtensions::Recycle(*_trailParticle);  // it has not reached its target
    _trailParticle = nullptr;
    PoolingExtensions::Recycle(*this);
}

void PlaneMissileSubItem::OnRecycle() {
    // Matters for a missile removed in mid-flight, whose hold was not handed over to an effect.
    _logicHold.Release();
    _targetCell = nullptr;
    _targetItem = {};
    _speedFactor = 1;
    _totalDistance = 0;
    _shouldCheckForNextTarget = true;
}
