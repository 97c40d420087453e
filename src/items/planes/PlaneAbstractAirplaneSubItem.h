#pragma once

#include "app/curves/SteppedBezierCurve.h"
#include "engine/particles/ParticleSystem.h"
#include "items/planes/PlaneAbstractSubItem.h"

class Cell;
class PlaneAirplaneAnimationController;
class PlaneMachineItem;
class PlaneMissileSubItem;
class TrailController;

/// Waits on its machine while the engine starts, then follows its path. From the launch to its removal it holds the
/// logic lock, until take-off the fall locks of the cells it starts from.
class PlaneAbstractAirplaneSubItem : public PlaneAbstractSubItem {
public:
    static constexpr float PlaneLaunchWaitTime = 0.23f;
    static constexpr int LoopStartWayPointIndex = 10;
    static constexpr int BezierIndexCount = 12;
    static constexpr float PlaneAscendingDistance = 3;  // until its shadow is as low as it gets

    static void Describe(Description<PlaneAbstractAirplaneSubItem>& d);
    PlaneAbstractAirplaneSubItem();
    ~PlaneAbstractAirplaneSubItem() override;

    virtual void Initialize(PlaneMachineItem& planeMachineItem);
    bool UpdatePosition() override;
    void Remove() override;
    void OnRecycle() override;

protected:
    void UpdateLocks(bool lockState);
    void UnlockLockedCells();
    void SetHeading(float degrees);
    /// Lies behind the airplane among the board's effects, and a little longer than it.
    void PlayTrail(TrailController* trail);
    void MoveTrail();

    Ref<PlaneAirplaneAnimationController> _animationController;
    Ref<ParticleSystem> _trailParticle, _throttleParticle;
    std::unique_ptr<SteppedBezierCurve> _bezierCurve;
    Template<PlaneMissileSubItem> _missileTemplate;
    float _waitingTime = 0;  // seconds left on the machine; -1 in flight
    bool _isTutorialItem = false;

private:
    Ref<TrailController> _trail;
    Ref<SceneObject> _planeTransform, _shadowTransform;
    std::vector<Cell*> _lockedCells;
    bool _lockState = false;
};
