#pragma once

#include "app/curves/SteppedBezierCurve.h"
#include "app/pool/Remembered.h"
#include "app/time/OncePerSecond.h"
#include "app/util/LockCounter.h"
#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"
#include "items/CellMarker.h"

class Cell;
class ItemBase;
class ProgressBarPlane;

/// The progress bar's plane on its way to a cell, where it becomes a plane machine. The cell is reserved: nothing falls
/// through it, and an invisible item replaces its cube if that is removed. If another item takes the cell, the plane
/// turns to another cube. The cell is released however the flight ends.
class GeneratedPlaneMachine {
public:
    static constexpr float ForwardDuration = 0.125f, BackwardDuration = 0.25f, TotalPreparationDuration = 0.375f;
    static constexpr Vec3 ForwardPosition{0.025f, 0, 0}, BackDistance{-0.15f, 0, 0};  // relative to the start position
    static constexpr int BezierStepCount = 50;
    static constexpr float TopInitialSpeed = 8, TopAcceleration = 15, TopLimitSpeed = 30;
    static constexpr float BottomInitialSpeed = 10;
    static constexpr float BottomPositionYLimit = -3.8f;  // world y below which a cell counts as near the bar
    static constexpr float MinRetargetTurningPathWidth = 5;

    explicit GeneratedPlaneMachine(Cell& targetCell);
    ~GeneratedPlaneMachine();
    GeneratedPlaneMachine(const GeneratedPlaneMachine&) = delete;

    /// Advances one frame. Returns true once the plane machine is on the board.
    bool Update();
    const Cell* TargetCell() const { return _targetCell; }
    /// True while it circles because the board has no cell for it.
    bool IsWithoutTarget() const { return _isNewTargetRequired; }

private:
    void SetTargetCell(Cell* cell);
    void ReleaseTargetCell();
    void HidePlane();

    // ---- keeping the target ----
    void ListenTo(ItemBase& item);
    void TryRetarget();
    void TurnToNewTarget();
    void MarkTargetCell();
    void OnTargetItemRemove(const Cell* cell, const ItemBase& item, bool isSnapping);
    void OnNewItemSetToInvisibleItem(Cell& cell, ItemBase& newItem);

    // ---- the flight ----
    void UpdatePosition();
    void TryInitializeBezier();
    void UpdateRotation();
    void TryCreateNewPlane();
    void PlacePlaneAtCell();

    Cell* _targetCell = nullptr;
    LockHold _targetHold;
    Ref<ProgressBarPlane> _plane;
    Vec3 _startPosition, _targetPosition;  // in the world
    bool _isComplete = false, _isNewPlaneCreated = false;
    float _currentTime = 0;
    float _totalDistance = 0;
    std::unique_ptr<SteppedBezierCurve> _bezier;
    bool _isNewTargetRequired = false, _isRetargeted = false;
    OncePerSecond _noSuitableTargetMessage;
    Remembered<ItemBase> _targetItem;  // the item whose removal is watched
    Subscription _targetItemRemoved;
    CellMarker _marker;  // once the target has lost its cube
};
