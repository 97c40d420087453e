#pragma once

#include <optional>

#include "app/curves/SteppedBezierCurve.h"
#include "app/pool/Pooling.h"
#include "app/util/LockCounter.h"
#include "engine/core/Event.h"

class Animator;
class BirdItem;
class Cell;
class ItemBase;
class SortingGroup;

/// A bird on its way from a broken house to a cell, where it becomes a `BirdItem`. It raises the bird goal when it
/// starts and lowers it again if it finds no place. The board waits for it.
class BirdHouseThrowSubItem final : public Component, public IPoolable {
public:
    static void Describe(Description<BirdHouseThrowSubItem>& d);

    /// `startPosition` is in the grid's container.
    void Initialize(Vec3 startPosition, Cell& targetCell, int sortingOffset);
    void UpdatePosition(float delta);
    Cell* TargetCell() const { return _targetCell; }

    SceneObject* PooledObject() const override { return Object(); }
    void OnRecycle() override;

private:
    static constexpr int StepCount = 60, LandingIndex = 53;  // way points
    static constexpr float SpeedAcceleration = 25, SpeedLimit = 80;
    static constexpr float CrossFadeTime = 0.1f, MaxLandingTime = 0.65f;

    void CalculateInitialBezier();
    void CalculateBezierForItem();
    void Accelerate(SteppedBezierCurve path);
    void FollowPath(float delta);
    void StartLanding();

    void AimAt(Cell& cell, ItemBase* item);
    void ReleaseTarget();
    void SelectNewTarget(ItemBase* item);
    Cell& CellBelowBird() const;

    void TryCreateBird();
    void ReplaceCube(ItemBase& cube, Vec3 birdPosition);
    void CreateItem(std::optional<Vec3> position);
    bool HasLanded() const;
    void StopAndRemove();

    Ref<Animator> _animator;
    Ref<SortingGroup> _sortingGroup;
    int _sortingOffset = 0;

    std::optional<SteppedBezierCurve> _path;
    Vec3 _lastTargetPosition;  // where the path ends
    Cell* _targetCell = nullptr;
    Ref<ItemBase> _targetItem;  // only after a change of target
    Ref<BirdItem> _createdItem;
    std::optional<float> _landingTime;  // since the landing clip began
    Subscription _targetRemoved, _collectionStarted;
    LockHold _logicHold, _targetHold, _aboveTargetHold;
};
