#include "items/obstacles/generators/CannonThrowSubItem.h"

#include "app/log/LogManager.h"
#include "app/resources/ItemResourcesObject.h"
#include "app/resources/ResourcesService.h"
#include "app/ui/effects/ParticleController.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/goals/GoalType.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/Grid.h"
#include "board/grid/SortingService.h"
#include "board/loading/ItemBuilder.h"
#include "board/obstacles/GeneratorItemControllerService.h"
#include "device/AudioService.h"
#include "engine/animation/Animator.h"
#include "engine/util/Format.h"
#include "items/InvisibleItem.h"
#include "items/obstacles/generators/ThrowPath.h"
#include "items/obstacles/layered/BalloonItem.h"

REGISTER_COMPONENT(CannonThrowSubItem);

void CannonThrowSubItem::Describe(Description<CannonThrowSubItem>& d) {
    FIELDS(_relativeContainer, _balloonContainer, _shadowContainer, _shadow, _trailParticle, _sortingGroup, _animator);
    METHOD(OnTrailParticleStart);
}

void CannonThrowSubItem::Initialize(Vec3 startPosition, Cell& targetCell, Direction direction,
                                    const Data::Level::ItemData& generatedItemData) {
    GeneratorSubItem::Initialize(generatedItemData);
    _logicHold = StateService::Instance().LogicLock.Hold();
    SortingService::Instance().GetSortingForOverlay().ApplyTo(*_sortingGroup);
    SetTarget(targetCell);
    Fly(PlanPath(startPosition, _lastTargetPosition, direction, targetCell.Grid.ScreenBoundsOverGrid), SpeedStart);
    Object()->SetLocalPosition(_path->CurrentPosition());
    UpdateRotation();
    _animator->PlayAt("Throw", 0);
}

void CannonThrowSubItem::OnTrailParticleStart() {
    if (_path) _trailParticle->Play();
}

void CannonThrowSubItem::OnRecycle() {
    ReleaseTarget();
    _path.reset();
    _logicHold.Release();
    _trailParticle->Stop(StopMode::StopAndClear);
}

// ---- the flight ----

namespace {

/// For a cannon that faces right. Without the second offset the curve is quadratic.
struct ControlOffsets {
    Vec2 fromMuzzle;
    std::optional<Vec2> fromTarget = {};
};

ControlOffsets ChooseControlOffsets(float angle, float distance) {
    const float reach = distance > 5 ? 1 : 0.4f;
    const Vec2 ahead(5 * reach, 5 * reach);
    if (angle > 90) return {ahead, distance < 5 ? Vec2(0, 5) : Vec2(5, 2)};
    if (angle > 0 && distance > 5.5f) return {Vec2(3, 3)};
    if (angle > 45) return {Vec2(5, 1), distance > 3 ? Vec2(2, 0) : Vec2(2, 1)};
    if (angle > 0) return {Vec2(1, 5), distance > 3 ? Vec2(0, 2) : Vec2(1, 2)};
    if (angle > -90) return {ahead, distance < 5 ? Vec2(3, 1) : Vec2(2, 5)};
    return {ahead, angle > -135 ? Vec2(10 * reach, 0) : Vec2(0, 10 * reach)};
}

}  // namespace

SteppedBezierCurve CannonThrowSubItem::PlanPath(Vec3 cannon, Vec3 target, Direction direction, Rect screen) {
    const Vec2 facing(direction == Direction::Left ? -1 : 1, 1), way = (target - cannon).XY() * facing;
    const ControlOffsets offsets = ChooseControlOffsets(ThrowPath::AngleOf(way), way.Length());
    const Vec3 muzzle = cannon + Vec2(0.4f, 0.55f) * facing, control = muzzle + offsets.fromMuzzle * facing;
    if (!offsets.fromTarget) return {muzzle, control, target, StepCount};
    const auto nearScreen = [&](Vec3 point) {
        return Vec3(std::clamp(point.x, screen.min.x - 1, screen.max.x + 1), point.y, point.z);
    };
    return {muzzle, nearScreen(control), nearScreen(target + *offsets.fromTarget * facing), target, StepCount};
}

void CannonThrowSubItem::Fly(SteppedBezierCurve path, float startSpeed) {
    _path = std::move(path);
    _path->Speed = startSpeed;
    _path->SpeedDistancePeriods.push_back(
        std::make_shared<AcceleratedDistancePeriod>(0, 99, startSpeed, SpeedAcceleration, SpeedLimit));
}

void CannonThrowSubItem::UpdateAnimation(float delta) {
    if (!_path) return;
    // A target that was sent back to the refill is parked far away until it returns.
    const bool isThere = _targetItem && !_targetItem->Removed;
    const Vec3 targetPosition = isThere ? _targetItem->GetLocalPosition() : _lastTargetPosition;
    ThrowPath::MoveEnd(*_path, targetPosition - std::exchange(_lastTargetPosition, targetPosition));
    const bool hasArrived = _path->Update(delta);
    Object()->SetLocalPosition(_path->CurrentPosition());
    if (hasArrived)
        OnTargetReached();
    else
        UpdateRotation();
}

// Over the last unit of its flight the balloon straightens up and meets its shadow.
void CannonThrowSubItem::UpdateRotation() {
    constexpr float Upright = 45;
    const float left = std::min(Distance(_lastTargetPosition, _path->CurrentPosition()), 1.f);
    const float angle = Lerp(Upright, ThrowPath::AngleOf(_path->LastMoveVector.XY()), left);
    _shadowContainer->SetLocalPosition(Vec2(0, -0.8f * left));
    _balloonContainer->SetLocalRotation(angle - Upright);
    _shadow->SetLocalRotation(angle);
}

// ---- the target ----

void CannonThrowSubItem::SetTarget(Cell& cell) {
    ReleaseTarget();
    ItemBase* const item = cell.LogicalItem();
    AimAt(item ? *item : _marker.Place(cell));
}

void CannonThrowSubItem::AimAt(ItemBase& item) {
    _targetItem = &item;
    item.SetReserved(true);
    _targetRemoved = item.OnRemoveFromGrid.Subscribe([this](Cell* oldCell, ItemBase* removed, bool snappingToCell) {
        if (ScopeManager::IsLevelSessionExists()) OnTargetItemRemove(*oldCell, *removed, snappingToCell);
    });
    _lastTargetPosition = item.GetLocalPosition();
}

void CannonThrowSubItem::ReleaseTarget() {
    _targetRemoved.End();
    if (ItemBase* const item = std::exchange(_targetItem, nullptr).Get()) item->SetReserved(false);
    _marker.Remove();
}

void CannonThrowSubItem::OnTargetItemRemove(Cell& oldCell, ItemBase& item, bool snappingToCell) {
    if (snappingToCell) return;
    const bool isMarker = item.ItemType == ItemType::InvisibleItem;
    if (isMarker) LogManager::LogWarning(LogTag::Level, "OnTargetItemRemove call for invisible item in cannon balloon");
    if (isMarker || oldCell.LogicalItemWithoutCeilItem()) return SelectNewTarget();
    const Vec3 position = item.GetLocalPosition();
    ReleaseTarget();
    AimAt(_marker.Place(oldCell, position));
}

void CannonThrowSubItem::SelectNewTarget() {
    ReleaseTarget();
    const auto targets = GeneratorItemControllerService::Instance().GetNearestEligibleTargets(_lastTargetPosition);
    if (targets.empty()) return CancelThrowOperation();
    SetTarget(*targets.front().Cell);
    Fly(ThrowPath::TurnTowards(*_path, _lastTargetPosition, StepCount), _path->Speed);
}

// ---- the end ----

void CannonThrowSubItem::OnTargetReached() {
    constexpr float TrailFadeTime = 1;
    if (!_targetItem || !_targetItem->LogicalCell()) return SelectNewTarget();  // it was sent back to the refill
    AudioService::Instance().Play(AudioTag::Item_Cannon_Baloon_Land);
    ReplaceItem();
    StopAndRemove(TrailFadeTime);
}

void CannonThrowSubItem::ReplaceItem() {
    static constexpr CellMarker::Newcomer Balloon{
        ItemType::CannonItem,
        "Unexpected non invisible item with type: {0} came into the cell: {1} just before cannon balloon is placed.",
        "Cannon thrown balloon's target cell's logical item had to be removed multiple times. Cell: {0} removed item type: {1}"};
    Cell& cell = *_targetItem->LogicalCell();
    const Vec3 position = _targetItem->GetLocalPosition();
    _targetRemoved.End();
    CellMarker::EmptyCell(cell, Balloon);
    ReleaseTarget();
    if (auto* const balloon =
            dynamic_cast<BalloonItem*>(ItemBuilder::Instance().CreateItemInCell(cell, _targetItemData, position)))
        balloon->PlayAppearAnimation();
}

void CannonThrowSubItem::CancelThrowOperation() {
    LevelGoalService::Instance().TryDecreaseGoal(GoalType::BalloonGoal);
    const auto& balloon =
        ResourcesService::Instance().LoadItemType(ItemTypeExtensions::ToItemName(ItemType::BalloonItem));
    if (ParticleController* const pop =
            PoolingExtensions::Spawn(balloon->GetParticle(0), Level::Instance().Grid->ParticleContainer.Get())) {
        pop->Object()->SetPosition(Object()->Position());
        pop->Play();
    }
    StopAndRemove(0);
}

void CannonThrowSubItem::StopAndRemove(float delay) {
    _path.reset();
    _trailParticle->Stop();
    _relativeContainer->SetActive(false);
    _logicHold.Release();
    Remove(delay);
}
