#pragma once

#include "app/curves/SteppedBezierCurve.h"
#include "app/util/Direction.h"
#include "app/util/LockCounter.h"
#include "engine/core/Event.h"
#include "items/CellMarker.h"
#include "items/obstacles/generators/GeneratorSubItem.h"

class Animator;
class Cell;
class ItemBase;
class ParticleSystem;
class SortingGroup;

/// A balloon in flight. It reserves a cube, or an invisible item that it puts into an empty cell, follows that item
/// while it falls, and replaces it on landing. The board waits for it.
class CannonThrowSubItem final : public GeneratorSubItem {
public:
    static void Describe(Description<CannonThrowSubItem>& d);

    /// `startPosition` is the cannon's, in the grid's container; `direction` is where the cannon faces.
    void Initialize(Vec3 startPosition, Cell& targetCell, Direction direction,
                    const Data::Level::ItemData& generatedItemData);
    void UpdateAnimation(float delta) override;
    /// Called by the animator once the balloon has left the muzzle.
    void OnTrailParticleStart();

    /// The path of a balloon from a cannon to its target. Control points stay within a unit of `screen`.
    static SteppedBezierCurve PlanPath(Vec3 cannon, Vec3 target, Direction direction, Rect screen);

    void OnSpawn() override { _relativeContainer->SetActive(true); }
    void OnRecycle() override;

private:
    static constexpr float SpeedStart = 8.5f, SpeedAcceleration = 4, SpeedLimit = 20;
    static constexpr int StepCount = 50;

    void Fly(SteppedBezierCurve path, float startSpeed);
    void UpdateRotation();

    void SetTarget(Cell& cell);
    void AimAt(ItemBase& item);
    void ReleaseTarget();
    void OnTargetItemRemove(Cell& oldCell, ItemBase& item, bool snappingToCell);
    void SelectNewTarget();

    void OnTargetReached();
    void ReplaceItem();
    void CancelThrowOperation();
    void StopAndRemove(float delay);

    Ref<SceneObject> _relativeContainer, _balloonContainer, _shadowContainer, _shadow;
    Ref<ParticleSystem> _trailParticle;
    Ref<SortingGroup> _sortingGroup;
    Ref<Animator> _animator;

    std::optional<SteppedBezierCurve> _path;
    Vec3 _lastTargetPosition;  // where the path ends
    Ref<ItemBase> _targetItem;
    CellMarker _marker;  // the target, if its cell is empty
    Subscription _targetRemoved;
    LockHold _logicHold;
};
