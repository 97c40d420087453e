/*
 * Flies the progress bar's plane to a reserved cell and builds a plane machine item there. Each
 * frame checks the target first, then moves and turns the plane, and last lets the bar bring out
 * its next plane. The flight is a short nudge forward and back, then a Bézier curve that is
 * replaced when the target changes and extended by loops while there is none. The cell, its fall
 * hold, the watched item and the marker belong together and are given up together in
 * `ReleaseTargetCell`.
 */
#include "board/planes/GeneratedPlaneMachine.h"

#include "analytics/LevelStatistics.h"
#include "app/curves/BezierUtils.h"
#include "app/log/LogManager.h"
#include "app/resources/ResourcesService.h"
#include "app/ui/Sorting.h"
#include "app/ui/effects/ParticleController.h"
#include "board/grid/Grid.h"
#include "board/loading/ItemBuilder.h"
#include "board/planes/PlaneMachineGeneratorService.h"
#include "device/AudioService.h"
#include "engine/render/Sorting.h"
#include "engine/util/Format.h"
#include "items/InvisibleItem.h"
#include "items/specials/PlaneMachineItem.h"
#include "level/GamePlaySceneUI.h"
#include "level/ui/bottom/PlaneProgressBarController.h"
#include "level/ui/bottom/SettingsMenuController.h"
#include "protocol/level/ItemData.pb.h"

static constexpr float RetargetControlDistance = 8, RetargetMiddleDistance = 4;
static constexpr float RetargetAcceleration = 12, RetargetLimitSpeed = 12;
static constexpr int CirclingRadius = 2, CirclingStepCount = 30;
static constexpr float CreationDuration = 0.2f;

static std::string Named(const Cell* cell) {
    return cell ? Format("({0}, {1})", cell->Coordinate.x, cell->Coordinate.y) : "none";
}

GeneratedPlaneMachine::GeneratedPlaneMachine(Cell& targetCell) {
    SetTargetCell(&targetCell);
    _plane = GamePlaySceneUI::Instance().PlaneProgressBarController()->GetActivePlane();
    _startPosition = _plane->Object()->Position();
    _plane->Object()->SetRotation(0);
    _plane->PlayRotateAnimation();
    // A selected booster has moved the bar below the board.
    for (RendererBase* const part : _plane->Object()->GetComponentsBelow<RendererBase>(Inactive::Include))
        part->SetLayerId(SortingLayerUtils::UiLayerId);
    AudioService::Instance().Play(AudioTag::Item_Plane_UiPop);
    AudioService::Instance().Play(AudioTag::Item_Plane_ToGrid);
}

GeneratedPlaneMachine::~GeneratedPlaneMachine() {
    ReleaseTargetCell();
    // A completed flight has already handed the plane back. Hiding it again could take it away
    // from the bar, which may be showing it by then.
    if (!_isComplete) HidePlane();
}

/// The progress bar will reuse the plane.
void GeneratedPlaneMachine::HidePlane() {
    if (!_plane) return;
    _plane->SetActive(false);
    _plane->Object()->SetLocalPosition(PlaneProgressBarController::PlaneInitialPosition);
    _plane->Object()->SetRotation(0);
}

bool GeneratedPlaneMachine::Update() {
    _currentTime += Time::Delta();
    // This has to come before the movement, which relies on this frame's `_isNewTargetRequired` to
    // decide between landing and circling.
    TryRetarget();
    UpdatePosition();
    UpdateRotation();
    TryCreateNewPlane();
    return _isComplete;
}

// ---- the target ----

void GeneratedPlaneMachine::SetTargetCell(Cell* cell) {
    // The release also clears `_targetCell`, so it must come before the assignment. Passing null
    // just gives up the current target.
    ReleaseTargetCell();
    _targetCell = cell;
    if (!cell) return;
    if (ItemBase* const item = cell->LogicalItem())
        ListenTo(*item);
    else
        MarkTargetCell();
    _targetHold = cell->FallLockInclusiveCounter.Hold();
    _targetPosition = Vec3(cell->Grid.Container->LocalToWorld(cell->FixedPosition.XY()));
}

void GeneratedPlaneMachine::ReleaseTargetCell() {
    // The subscription ends first, so that taking away the marker isn't reported as the loss of
    // the target item. Calling this again without a target does no harm, as happens in the
    // destructor after a landing.
    _targetItemRemoved.End();
    _targetItem = {};
    _marker.Remove();
    _targetCell = nullptr;
    _targetHold.Release();
}

void GeneratedPlaneMachine::ListenTo(ItemBase& item) {
    _targetItem = &item;
    _targetItemRemoved =
        item.OnRemoveFromGrid.Subscribe([this](const Cell* cell, const ItemBase* removed, bool isSnapping) {
            OnTargetItemRemove(cell, *removed, isSnapping);
        });
}

void GeneratedPlaneMachine::MarkTargetCell() {
    _targetItemRemoved.End();
    InvisibleItem& item = _marker.Place(*_targetCell);
    item.OnSetItemToCellCalledForInvisibleItem = [this](Cell& cell, ItemBase& newItem) {
        OnNewItemSetToInvisibleItem(cell, newItem);
    };
    ListenTo(item);
}

void GeneratedPlaneMachine::OnTargetItemRemove(const Cell* cell, const ItemBase& item, bool isSnapping) {
    LogManager::LogInfo(LogTag::Level,
                        Format("On target item remove called for cell: {0} and item: {1} in generated plane machine",
                               Named(cell), item.ItemType));
    if (isSnapping) return;
    if (cell != _targetCell) {
        LogManager::LogError(
            LogTag::Level,
            Format(
                "OnTargetItemRemove called from non target cell in generated plane machine Target cell: {0}, Cell which item removed: {1}",
                Named(_targetCell), Named(cell)));
    } else if (item.ItemType == ItemType::InvisibleItem) {
        LogManager::LogWarning(LogTag::Level,
                               "OnTargetItemRemove call for invisible item from generated plane machine");
        // Otherwise another item has taken the cell, and the plane turns away.
    } else if (!_targetCell->LogicalItemWithoutCeilItem()) {
        // The cell is empty now, so the marker holds the place and becomes the watched item.
        MarkTargetCell();
    }
}

void GeneratedPlaneMachine::OnNewItemSetToInvisibleItem(Cell& cell, ItemBase& newItem) {
    LogManager::LogInfo(LogTag::Level, "New item set on invisible item handled for generated plane machine");
    if (!_marker.Item() || cell.LogicalItemWithoutCeilItem() != _marker.Item()) {
        LogManager::LogError(
            LogTag::Level,
            "OnNewItemSetToInvisibleItem called for another item except invisible item in generated plane machine");
        return;
    }
    // The marker and the fall hold must be gone before the newcomer is put into the cell. With
    // `_targetCell` null, the next `TryRetarget` looks for another cell.
    SetTargetCell(nullptr);
    cell.SetLogicalItem(&newItem);
}

void GeneratedPlaneMachine::TryRetarget() {
    _isNewTargetRequired = false;
    // The target is kept while its cell holds a cube or an invisible item. No target, an empty
    // cell or another kind of item starts a new search.
    if (ItemBase* const item = _targetCell ? _targetCell->LogicalItem() : nullptr;
        item && (item->ItemType == ItemType::CubeItem || item->ItemType == ItemType::InvisibleItem)) {
        if (item != _targetItem.Get()) ListenTo(*item);  // the column's falls were reassigned
        return;
    }
    if (Cell* const cell = PlaneMachineGeneratorService::Instance().CalculateTargetCellForPlaneMachine()) {
        SetTargetCell(cell);
        _isRetargeted = true;
        // Before the curve exists, changing `_targetPosition` is enough, because
        // `TryInitializeBezier` reads it later.
        if (_bezier) TurnToNewTarget();
        return;
    }
    if (_noSuitableTargetMessage.IsDue())
        LogManager::LogInfo(
            LogTag::Level,
            "Generated Plane Machine's target tried to be recalculated but suitable target cannot be found.");
    // The old `_targetPosition` stays, so the plane flies on to it and circles there while the
    // search repeats each frame.
    _isNewTargetRequired = true;
}

/// Continues from the current position in an arc wide enough to turn.
void GeneratedPlaneMachine::TurnToNewTarget() {
    const Vec2 direction = _bezier->LastMoveVector.XY().Normalized();
    const Vec2 position = _bezier->CurrentPosition().XY(), target = _targetPosition.XY();
    // The control point lies ahead of the midpoint, and is pushed out if the plane is too close to
    // the line from target to control. From (0, 0) flying up, with the target at (6, 0), it starts
    // as (3, 4). The plane is 4.8 from that line, less than 5, so the point moves by the missing
    // 0.2 to (3.16, 4.12).
    Vec2 control = (position + target) / 2 + direction * RetargetMiddleDistance;
    const Vec2 toPosition = position - target, toControl = control - target;
    const float squared = toControl.SquaredLength();
    const Vec2 projection =
        squared > 0 ? toControl * ((toPosition.x * toControl.x + toPosition.y * toControl.y) / squared) : Vec2();
    const Vec2 width = projection - toPosition;
    if (width.Length() < MinRetargetTurningPathWidth)
        control += width.Normalized() * (MinRetargetTurningPathWidth - width.Length());

    // Read before the old curve is replaced, so that the new one starts at the plane's current
    // speed.
    const float speed = _bezier->Speed;
    _bezier = std::make_unique<SteppedBezierCurve>(Vec3(position), Vec3(position + direction * RetargetControlDistance),
                                                   Vec3(control), _targetPosition, BezierStepCount);
    _bezier->SpeedDistancePeriods.push_back(std::make_shared<AcceleratedDistancePeriod>(
        0, _bezier->Length(), speed, RetargetAcceleration, RetargetLimitSpeed));
}

// ---- the flight ----

void GeneratedPlaneMachine::UpdatePosition() {
    SceneObject* const plane = _plane->Object();
    const auto ease = EaseFunctions::Sinusoidal::InOut;
    if (_currentTime < ForwardDuration)
        return plane->SetPosition(_startPosition + ForwardPosition * ease(_currentTime / ForwardDuration));
    if (_currentTime < TotalPreparationDuration) {
        // The plane goes from +0.025 to -0.15 in x. At 0.25 s the share is 0.5, which gives 0.025
        // - 0.175 * 0.5 = -0.0625. The curve starts at the same -0.15, so there is no jump.
        const float share = ease((_currentTime - ForwardDuration) / BackwardDuration);
        return plane->SetPosition(_startPosition + ForwardPosition + (BackDistance - ForwardPosition) * share);
    }
    TryInitializeBezier();
    const bool isAtEnd = _bezier->Update();
    plane->SetPosition(_bezier->CurrentPosition().XY());
    if (!isAtEnd) return;
    // The loop extends the curve, so the flight goes on. Once a cell is found, `TurnToNewTarget`
    // replaces the curve, loops included.
    if (_isNewTargetRequired) {
        BezierUtils::AddLoopToWayPoints(*_bezier, CirclingRadius, -1, CirclingStepCount);
        return;
    }
    HidePlane();
    PlacePlaneAtCell();
    _isComplete = true;
}

void GeneratedPlaneMachine::TryInitializeBezier() {
    if (_bezier) return;
    const SettingsMenuController* const settings = GamePlaySceneUI::Instance().SettingsMenu();
    const Vec3 bend = (settings ? settings->Object()->Position() : _startPosition) + Vec2(1, 1.5f);
    const Vec3 start = _startPosition + BackDistance;
    _bezier = std::make_unique<SteppedBezierCurve>(start, bend, _targetPosition, BezierStepCount);
    const float distance = Distance(start, _targetPosition);
    // Cells above the limit get a flight that speeds up from 8 towards 30, while those near the
    // bar are approached at a constant 10.
    if (_targetPosition.y > BottomPositionYLimit)
        _bezier->SpeedDistancePeriods.push_back(
            std::make_shared<AcceleratedDistancePeriod>(0, distance, TopInitialSpeed, TopAcceleration, TopLimitSpeed));
    else
        _bezier->SpeedDistancePeriods.push_back(
            std::make_shared<SpeedDistancePeriod>(0, distance, BottomInitialSpeed, BottomInitialSpeed));
    _totalDistance = _bezier->Length();
}

void GeneratedPlaneMachine::UpdateRotation() {
    // After the landing `HidePlane` has set the rotation to 0, and turning the plane here would
    // undo that.
    if (_isComplete || !_bezier) return;
    const Vec3 move = _bezier->LastMoveVector;
    _plane->Object()->SetRotation(std::atan2(move.y, move.x) * 180 / Pi);
}

/// The bar shows its other plane once this one is nearly there.
void GeneratedPlaneMachine::TryCreateNewPlane() {
    if (_isNewPlaneCreated || !_bezier) return;
    // On a first curve of length 12 the new plane appears after 9. A retargeted flight doesn't
    // wait, because its new curve no longer matches `_totalDistance`.
    if (!_isRetargeted && _bezier->TotalMovedDistance < _totalDistance * 0.75f) return;
    _isNewPlaneCreated = true;
    GamePlaySceneUI::Instance().PlaneProgressBarController()->PlayCreatePlaneAnimation();
}

// ---- the landing ----

void GeneratedPlaneMachine::PlacePlaneAtCell() {
    static constexpr CellMarker::Newcomer PlaneMachine{
        ItemType::PlaneMachineItem,
        "Unexpected non invisible item with type: {0} came into the cell: {1} just before plane machine item is placed.",
        "Generated plane machine target cell's logical item had to be removed multiple times. Target cell: {0}, removed item: {1}"};
    // The reference is needed because `ReleaseTargetCell` clears `_targetCell`. The pointer is set
    // here, since a flight without a target circles instead of landing.
    Cell& cell = *_targetCell;
    // Otherwise emptying the cell would reach `OnTargetItemRemove`, which would put a new marker
    // where the plane machine is about to go.
    _targetItemRemoved.End();
    CellMarker::EmptyCell(cell, PlaneMachine);
    ReleaseTargetCell();

    const auto flash =
        ResourcesService::Instance().GetTemplate<ParticleController>("ItemParticles/CreateBoosterSpecialItemParticle");
    if (ParticleController* const particle = PoolingExtensions::Spawn(flash, cell.Grid.Container.Get())) {
        particle->Object()->SetLocalPosition(cell.FixedPosition);
        particle->Play();
    }
    Data::Level::ItemData record;
    record.set_itemtype(ItemType::PlaneMachineItem);
    auto* const planeMachine = static_cast<PlaneMachineItem*>(ItemBuilder::Instance().CreateItemInCell(cell, record));
    planeMachine->PlayPlaceAnimation();
    planeMachine->PlayItemCreatedAnimation(CreationDuration);
    LevelStatistics::Instance().PlaneMachineCreated();
    AudioService::Instance().Play(AudioTag::Gameplay_SpecialItem_Merge);
}
