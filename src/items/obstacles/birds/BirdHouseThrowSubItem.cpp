/*
 * Flies the picture of a bird from the house to a cell and turns it into a real item there.
 * `UpdatePosition` drives two phases: while `_path` is set, `FollowPath` chases the target, and on
 * arrival `TryCreateBird` replaces a cube, fills the empty cell or aims elsewhere. Once the item
 * exists, the path is gone and the picture rides on the new bird until its landing is over.
 * `AimAt` and `ReleaseTarget` pair the locks on the target cells, and the logic lock is held from
 * `Initialize` to `OnRecycle`.
 */
#include "items/obstacles/birds/BirdHouseThrowSubItem.h"

#include "board/LevelActionService.h"
#include "board/StateService.h"
#include "board/goals/GoalType.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/Grid.h"
#include "board/grid/SortingService.h"
#include "board/loading/ItemBuilder.h"
#include "board/obstacles/BirdHouseItemControllerService.h"
#include "device/HapticFeedbackService.h"
#include "engine/animation/Animator.h"
#include "items/obstacles/birds/BirdItem.h"
#include "items/obstacles/generators/ThrowPath.h"
#include "protocol/level/ItemData.pb.h"

REGISTER_COMPONENT(BirdHouseThrowSubItem);

void BirdHouseThrowSubItem::Describe(Description<BirdHouseThrowSubItem>& d) { FIELDS(_animator, _sortingGroup); }

void BirdHouseThrowSubItem::Initialize(Vec3 startPosition, Cell& targetCell, int sortingOffset) {
    BirdHouseItemControllerService::Instance().Register(*this);
    _logicHold = StateService::Instance().LogicLock.Hold();
    _sortingOffset = sortingOffset;
    Object()->SetLocalPosition(startPosition);
    // Sets `_lastTargetPosition`, where the curve ends; the curve begins at the position set just
    // above. Both must be in place before it is calculated.
    AimAt(targetCell, nullptr);
    CalculateInitialBezier();
    _animator->PlayAt("BirdhouseItem_Begin", 0);
    LevelGoalService::Instance().IncreaseGoal(GoalType::BirdGoal);
}

void BirdHouseThrowSubItem::OnRecycle() {
    // The object is pooled, so nothing of this flight may reach the next. A leftover
    // `_createdItem`, for example, would make `StopAndRemove` touch an old bird.
    ReleaseTarget();
    _collectionStarted.End();
    _createdItem = nullptr;
    _targetCell = nullptr;
    _path.reset();
    _landingTime.reset();
    _logicHold.Release();
}

// ---- the flight ----

void BirdHouseThrowSubItem::CalculateInitialBezier() {
    struct Speeds {
        float start, end;
    };
    // By distance: up to 3 cells, up to 6, and more.
    constexpr Speeds Rising[] = {{9, 6}, {13, 6}, {18, 6}}, Sinking[] = {{7, 5}, {9, 7}, {11, 8}};

    const Vec3 start = Object()->LocalPosition(), target = _lastTargetPosition;
    // The bend lies 3 above the higher end and seven eighths of the way across, so the bird comes
    // down steeply. From x 0 to x 8, it is at x 7.
    const Vec3 control(Lerp(start.x, target.x, 7 / 8.f), std::max(start.y, target.y) + 3, 0);
    _path.emplace(start, control, target, StepCount);

    const bool isRising = start.y < target.y;
    const float distance = Distance(start, target);
    // A distance of 5 picks the middle pair: 13 slowing to 6 when rising, 9 slowing to 7 when
    // sinking. Exactly 3 still counts as short.
    const Speeds speeds = (isRising ? Rising : Sinking)[distance <= 3 ? 0 : distance <= 6 ? 1 : 2];
    _path->Speed = 10;
    _path->SpeedDistancePeriods.push_back(std::make_shared<SpeedDistancePeriod>(
        0, _path->Length(), speeds.start, speeds.end,
        isRising ? EaseFunctions::Sinusoidal::InOut : EaseFunctions::Sinusoidal::In));
}

void BirdHouseThrowSubItem::CalculateBezierForItem() {
    const Vec3 position = _path->CurrentPosition();
    const Vec2 swerve(CellBelowBird().Coordinate.y == _targetCell->Coordinate.y ? 0 : 0.5f, 0);
    Accelerate({position, position + (_lastTargetPosition - position) * 0.2f + swerve, _lastTargetPosition, StepCount});
}

void BirdHouseThrowSubItem::Accelerate(SteppedBezierCurve path) {
    // The new curve takes over the current speed, so a change of target causes no jerk. `_path`
    // must therefore still be set here.
    path.Speed = _path->Speed;
    path.SpeedDistancePeriods.push_back(
        std::make_shared<AcceleratedDistancePeriod>(0, 15, path.Speed, SpeedAcceleration, SpeedLimit));
    _path = std::move(path);
}

void BirdHouseThrowSubItem::UpdatePosition(float delta) {
    if (_landingTime) *_landingTime += delta;
    if (_path)
        FollowPath(delta);
    else if (HasLanded())
        StopAndRemove();
}

void BirdHouseThrowSubItem::FollowPath(float delta) {
    if (_targetItem) _targetCell = _targetItem->LogicalCell();
    const Vec3 target = _targetItem ? _targetItem->GetLocalPosition() : _targetCell->FixedPosition;
    // Shifts the end of the curve by what the target moved since the last frame: a cube that fell
    // from y 5 to y 4.8 pulls it down by 0.2.
    ThrowPath::MoveEnd(*_path, target - std::exchange(_lastTargetPosition, target));
    const bool hasArrived = _path->Update(delta);
    Object()->SetLocalPosition(_path->CurrentPosition());
    if (_path->NextIndex >= LandingIndex && !_landingTime) StartLanding();
    // Comes last because it may drop the path or recycle this object, and because it reads the
    // position set above.
    if (hasArrived) TryCreateBird();
}

void BirdHouseThrowSubItem::StartLanding() {
    _landingTime = 0;
    _animator->CrossFadeSeconds("BirdhouseItem_Land", CrossFadeTime);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
}

// ---- the target ----

void BirdHouseThrowSubItem::AimAt(Cell& cell, ItemBase* item) {
    ReleaseTarget();
    _targetCell = &cell;
    _targetItem = item;
    _lastTargetPosition = item ? item->GetLocalPosition() : cell.FixedPosition;
    _landingTime.reset();
    SortingService::Instance().GetSortingForOverlay().ApplyTo(*_sortingGroup, _sortingOffset);
    // These holds last until `ReleaseTarget`, which also runs at the start of the next `AimAt`, so
    // a change of target frees the former cells.
    _targetHold = cell.FallLockInclusiveCounter.Hold();
    if (cell.ClimbNeighbor) _aboveTargetHold = cell.ClimbNeighbor->FallLockInclusiveCounter.Hold();
    if (!item) return;
    _targetRemoved = item->OnRemoveFromGrid.Subscribe([this](Cell*, ItemBase*, bool) {
        if (ScopeManager::IsLevelSessionExists()) SelectNewTarget(nullptr);
    });
}

void BirdHouseThrowSubItem::ReleaseTarget() {
    _targetRemoved.End();
    _targetItem = nullptr;
    _targetHold.Release();
    _aboveTargetHold.Release();
}

Cell& BirdHouseThrowSubItem::CellBelowBird() const {
    Cell* const cell = _targetCell->Grid.Item(Object()->LocalPosition().XY());
    return cell ? *cell : *_targetCell;
}

// Without an item, the bird turns to the nearest eligible cell.
void BirdHouseThrowSubItem::SelectNewTarget(ItemBase* item) {
    Cell* const cell = item ? item->LogicalCell()
                            : BirdHouseItemControllerService::Instance().GetNearestEligibleCell(CellBelowBird(), this);
    if (!cell) {
        // Takes back the goal raised in `Initialize`, since this bird will not reach the board.
        LevelGoalService::Instance().TryDecreaseGoal(GoalType::BirdGoal);
        return StopAndRemove();
    }
    AimAt(*cell, cell->LogicalItem());
    if (_targetItem)
        CalculateBezierForItem();
    else
        Accelerate(ThrowPath::TurnTowards(*_path, _lastTargetPosition, StepCount));
    _animator->CrossFadeSeconds("BirdhouseItem_Begin", CrossFadeTime);
}

// ---- landing ----

static bool CanBeReplaced(const ItemBase* item) {
    return item && item->ItemType == ItemType::CubeItem && !item->Reserved() && item->LogicalCell() &&
           !item->LogicalCell()->Reserved;
}

void BirdHouseThrowSubItem::TryCreateBird() {
    ItemBase* const occupant = _targetItem ? _targetItem.Get() : _targetCell->PhysicalItem();
    // Ends the removal subscription before `ReplaceCube` removes the cube, which would otherwise
    // send this bird to a new target. It also clears `_targetItem`, so the occupant is read first.
    ReleaseTarget();
    if (CanBeReplaced(occupant)) return ReplaceCube(*occupant, occupant->GetLocalPosition());
    if (occupant || _targetCell->Reserved) return SelectNewTarget(nullptr);

    const BirdHouseItemControllerService& controller = BirdHouseItemControllerService::Instance();
    const Vec3 position = Object()->LocalPosition();
    // The cell is empty by now, but a cube may be about to enter it. Such a cube is replaced at
    // the bird's position; if something else is due in the cell, the bird moves on to a cube
    // higher up or, without one, to the nearest eligible cell.
    if (ItemBase* const arriving = controller.FindUpperCubeInCreationRange(*_targetCell, this); CanBeReplaced(arriving))
        ReplaceCube(*arriving, position);
    else if (!_targetCell->LogicalItem())
        CreateItem({});
    else
        SelectNewTarget(controller.FindUpperPhysicalCube(*_targetCell, position));
}

void BirdHouseThrowSubItem::ReplaceCube(ItemBase& cube, Vec3 birdPosition) {
    // Read before the cube is removed. A falling cube's logical cell can differ from the cell
    // aimed at.
    _targetCell = cube.LogicalCell();
    LevelActionService::Instance().OnItemReplaced.Raise(cube, ItemType::BirdHouseItem);
    cube.Remove();
    CreateItem(birdPosition);
}

void BirdHouseThrowSubItem::CreateItem(std::optional<Vec3> position) {
    _path.reset();
    // A start less than half a cell from the target is dropped: 0.3 away counts as in place, 0.8
    // is passed on to the new item.
    if (position && Distance(*position, _targetCell->FixedPosition) < 0.5f) position.reset();
    Data::Level::ItemData record;
    record.set_itemtype(ItemType::BirdItem);
    auto& bird = dynamic_cast<BirdItem&>(*ItemBuilder::Instance().CreateItemInCell(*_targetCell, record, position));
    _createdItem = &bird;
    if (!_targetCell->FallNeighbor) {
        bird.CheckCollectionCondition();
        return StopAndRemove();
    }
    // This picture finishes its landing in the place of the new bird's, and falls with it.
    _collectionStarted = bird.OnCollectionStarted.Subscribe([this] { StopAndRemove(); });
    SortingService::Instance().GetSortingForGameplayBirdhouse().ApplyTo(*_sortingGroup, _sortingOffset);
    Object()->SetParent(bird.Object(), Keep::Nothing);
    bird.RelativeContainer()->SetActive(false);
}

bool BirdHouseThrowSubItem::HasLanded() const {
    const Cell* const cell = _createdItem ? _createdItem->PhysicalCell() : nullptr;
    // An empty `_landingTime` compares as less than the limit, so it doesn't end the wait. A bird
    // that reaches a cell without a `FallNeighbor` ends it early.
    return _landingTime >= MaxLandingTime || (cell && !cell->FallNeighbor);
}

void BirdHouseThrowSubItem::StopAndRemove() {
    // Shows the bird's own picture again before recycling, since `OnRecycle` forgets
    // `_createdItem`.
    if (_createdItem) _createdItem->RelativeContainer()->SetActive(true);
    BirdHouseItemControllerService::Instance().Deregister(*this);
    PoolingExtensions::Recycle(*this);
}
