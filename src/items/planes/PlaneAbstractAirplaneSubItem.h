#pragma once

#include "app/curves/SteppedBezierCurve.h"
#include "app/util/LockCounter.h"
#include "engine/particles/ParticleSystem.h"
#include "items/planes/PlaneAbstractSubItem.h"

class Cell;
class PlaneAirplaneAnimationController;
class PlaneMachineItem;
class PlaneMissileSubItem;
class TrailController;

/// Waits on its machine while the engine starts, then follows its path. It holds the logic lock from launch to removal,
/// and the fall locks of its starting cells until take-off.
class PlaneAbstractAirplaneSubItem : public PlaneAbstractSubItem {
public:
    static constexpr float PlaneLaunchWaitTime = 0.23f;
    static constexpr int LoopStartWayPointIndex = 10;
    static constexpr int BezierIndexCount = 12;
    static constexpr float PlaneAscendingDistance = 3;  // distance after which its shadow has dropped fully

    static void Describe(Description<PlaneAbstractAirplaneSubItem>& d);
    PlaneAbstractAirplaneSubItem();
    ~PlaneAbstractAirplaneSubItem() override;

    virtual void Initialize(PlaneMachineItem& planeMachineItem);
    bool UpdatePosition() override;
    void Remove() override;
    void OnRecycle() override;

protected:
    void UnlockLockedCells();
    void SetHeading(float degrees);
    /// The trail is drawn behind the airplane and outlasts it briefly.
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
    LockHold _logicHold;
};
