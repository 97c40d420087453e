#pragma once

#include "app/curves/SteppedBezierCurve.h"
#include "app/pool/Remembered.h"
#include "app/util/LockCounter.h"
#include "items/planes/PlaneAbstractSubItem.h"

class Animator;
class AudioSource;
class Cell;
class ItemBase;
class ParticleController;

/// A missile: climbs, arcs over and dives onto its target, follows it when it falls, and looks for another one when it
/// is gone. This one hits the target's cell and its four neighbours. It holds the logic lock until its explosion is
/// over.
class PlaneMissileSubItem : public PlaneAbstractSubItem {
public:
    static constexpr int BezierIndexCount = 30;
    // These are in seconds, despite their names.
    static constexpr float WaitMillisecondsBeforeExplode = 0.083f;    // from arrival to the hits
    static constexpr float WaitMillisecondsAfterExplode = 0.13f;      // nothing falls into the hit cells
    static constexpr float RocketControlPointsHeightChangeLimit = 9;  // above the middle of the board
    static constexpr float ControlPointsGap = 4;
    static constexpr float MissileDescendingDistance = 3;
    static constexpr float CreateControlPoint1Offset = 2,
                           CreatePositionOffset = 0.3f;       // between the missiles of a salvo
    static constexpr float StartSpeed = 16, MiddleSpeed = 9;  // up to the top of the arc
    static constexpr float MissileHitOffset = 0.5f;
    static constexpr float InitialSpeed = 9, Acceleration = 40, LimitSpeed = 30;  // from there on
    static constexpr float TrailRecycleTime = 0.8f;

    static void Describe(Description<PlaneMissileSubItem>& d);
    PlaneMissileSubItem();
    ~PlaneMissileSubItem() override;

    /// For a single missile.
    void Initialize(Vec3 startPosition, ItemBase& targetItem);
    /// For a salvo, whose missiles are numbered -1, 0 and 1 from left to right. The target must already be set.
    virtual void Initialize(Vec3 startPosition, int missileCreationOrder);
    void SetTargetItem(ItemBase& targetItem);

    /// The cell that it will hit, or null while it looks for another one.
    Cell* TargetCell() const { return _targetCell; }
    /// Scales the speed of the climb.
    float SpeedFactor() const { return _speedFactor; }
    void SetSpeedFactor(float factor) { _speedFactor = factor; }

    bool UpdatePosition() override;
    void Remove() override;
    void StopLoopAudio();
    void OnRecycle() override;

protected:
    virtual const char* TrailPath() const { return "ItemParticles/PlaneMachineDefaultMissileTrailParticle"; }
    virtual ParticleController* InstantiateTrailParticle(SceneObject* parent);
    virtual std::unique_ptr<SteppedBezierCurve> CreateSteppedBezierCurve(Vec3 startPosition, int missileCreationOrder);
    virtual bool FindNewTarget();
    virtual void TriggerPlaneEffect();

    /// Detaches the trail, which finishes where it is and is then recycled.
    void ReleaseTrailParticle();
    /// At the target's cell, among the board's effects.
    void PlayExplodeParticle(const char* path);
    /// True if the target cell has a floor item with nothing on top of it.
    bool IsFloorBare() const;

    LockHold _logicHold;  // from the launch until the effect is over

    Vec3 _bezierTargetPosition;  // where the path ends

private:
    void SetSpeedChangePeriods();
    void SetHeading(Vec3 direction);
    Vec3 TrackTarget();
    void BendPath(Vec3 targetPosition);
    void TargetReached(Vec3 position);
    void ShowTargetCross();

    Ref<SceneObject> _missile, _shadow;
    Ref<Animator> _animator;
    Ref<ParticleController> _trailParticle;
    Cell* _targetCell = nullptr;
    float _speedFactor = 1;
    std::unique_ptr<SteppedBezierCurve> _bezierCurve;
    float _totalDistance = 0;  // of the first path
    Remembered<ItemBase> _targetItem;
    Ref<SceneObject> _targetCross;
    bool _shouldCheckForNextTarget = true;
    Ref<AudioSource> _audioSource;
};
