#pragma once

#include "items/planes/PlaneAbstractAirplaneSubItem.h"

class ParticleController;

/// The airplane of a plane machine: takes off to the upper left, flies one tight loop and splits into missiles.
class PlaneAirplaneSubItem : public PlaneAbstractAirplaneSubItem {
public:
    static constexpr int LoopIndexCount = 30;
    static constexpr float Radius = 1;

    static void Describe(Description<PlaneAirplaneSubItem>& d) { d.Base<PlaneAbstractAirplaneSubItem>(); }

    void Initialize(PlaneMachineItem& planeMachineItem) override;
    bool UpdatePosition() override;
    void OnRecycle() override;

protected:
    virtual TrailController* InstantiateTrail();
    /// For the burst into missiles.
    virtual ParticleController* InstantiateTransformationParticle();
    virtual void PrepareAndPlayLaunchAnimation();

private:
    void CreateSteppedBezierCurve(Vec3 start);
    void AddLoopToWayPoints();
    void SetSpeedChangePeriods();

    void PlayTransformationParticle();

    bool _loopAnimationStarted = false, _loopAnimationFinished = false;
    float _distanceToLoop = 0;
};
