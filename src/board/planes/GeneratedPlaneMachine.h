#pragma once

#include "app/curves/SteppedBezierCurve.h"
#include "app/pool/Remembered.h"
#include "app/time/OncePerSecond.h"
#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"

class Cell;
class InvisibleItem;
class ItemBase;
class ProgressBarPlane;

/// The plane of the progress bar on its way to a cell, where it becomes a plane machine. The cell is kept for it:
/// nothing falls through, an invisible item stands in when its cube goes, and when something else takes the place the
/// plane turns to another cube. Whenever it ends, landed or not, the cell is free again.
class GeneratedPlaneMachine {
public:
    static constexpr float ForwardDuration = 0.125f, BackwardDuration = 0.25f, TotalPreparationDuration = 0.375f;
    static constexpr Vec3 ForwardPosition{0.025f, 0, 0}, BackDistance{-0.15f, 0, 0};  // from the start
    static constexpr int BezierStepCount = 50;
    static constexpr float TopInitialSpeed = 8, TopAcceleration = 15, TopLimitSpeed = 30;
    static constexpr float BottomInitialSpeed = 10;
    static constexpr float BottomPositionYLimit = -3.8f;  // in the world: a cell so low is near the bar
    static constexpr float MinRetargetTurningPathWidth = 5;

    explicit GeneratedPlaneMachine(Cell& targetCell);
    ~GeneratedPlaneMachine();
    GeneratedPlaneMachine(const GeneratedPlaneMachine&) = delete;

    /// One frame; true when the plane machine stands on the board.
    bool Update();
    const Cell* TargetCell() const { return _targetCell; }
    /// Circles, as the board has no place for it.
    bool IsWithoutTarget() const { return _isNewTargetRequired; }

private:
    void SetTargetCell(Cell* cell);
    void ReleaseTargetCell();
    void HidePlane();

    // ---- keeping the target ----
    void ListenTo(ItemBase& item);
    void TryRetarget();
    void TurnToNewTarget();
    void GenerateInvisibleItemInTargetCell();
    void OnTargetItemRemove(const Cell* cell, const ItemBase& item, bool isSnapping);
    void OnNewItemSetToInvisibleItem(Cell& cell, ItemBase& newItem);

    // ---- the flight ----
    void UpdatePosition();
    void TryInitializeBezier();
    void UpdateRotation();
    void TryCreateNewPlane();
    void PlacePlaneAtCell();
    static void EmptyCell(Cell& cell);

    Cell* _targetCell = nullptr;
    Ref<ProgressBarPlane> _plane;
    Vec3 _startPosition, _targetPosition;  // in the world
    bool _isComplete = false, _isNewPlaneCreated = false;
    float _currentTime = 0;
    float _totalDistance = 0;
    std::unique_ptr<SteppedBezierCurve> _bezier;
    bool _isNewTargetRequired = false, _isRetargeted = false;
    OncePerSecond _noSuitableTargetMessage;
    Remembered<ItemBase> _targetItem;  // whose removal is listened to
    Subscription _targetItemRemoved;
    Ref<InvisibleItem> _invisibleItem;
};
