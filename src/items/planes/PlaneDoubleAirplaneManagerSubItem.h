#pragma once

#include "app/pool/Remembered.h"
#include "items/planes/PlaneAbstractAirplaneSubItem.h"

class ParticleController;
class PlaneDoubleAirplaneSubItem;
class Task;

/// The flight of two plane machines that went off together: three airplanes gather in a circle that tightens and speeds
/// up, burst over its centre, and three salvos of missiles leave from there.
class PlaneDoubleAirplaneManagerSubItem final : public PlaneAbstractAirplaneSubItem {
public:
    static constexpr float LaunchSpeed = 12;
    static constexpr float LoopStartRadius = 1.5f, LoopEndRadius = 1.2f, RadiusChangeTime = 0.85f;
    static constexpr float LoopStartSpeed = 9, LoopEndSpeed = 14.5f, SpeedChangeTime = 0.85f;  // radians a second
    // Seconds since the third airplane has joined the circle.
    static constexpr float AllTime = 1.65f, MissileTime = 1.03f, ActivationTime = 0.95f;
    static constexpr float MissileInterval = 0.2f;
    static constexpr float ParticleDelayTime = 0.6f;

    /// The manager is invisible, so the airplane's fields stay unbound.
    static void Describe(Description<PlaneDoubleAirplaneManagerSubItem>&) {}

    void Initialize(PlaneMachineItem& planeMachineItem) override;
    bool UpdatePosition() override;
    void Remove() override;
    void OnRecycle() override;

private:
    void CreateClimb(Vec3 start);
    void CalculateLoopPoints();
    void CreatePlanes();
    void TryLaunchMissiles(float elapsed);
    void TryActivate(float elapsed);
    void MovePlanes(float radius, float angle);
    void OnPlaneInLoop(PlaneDoubleAirplaneSubItem& plane);
    void RemoveAllPlanes();
    void StartHapticFeedback();
    void TryStopHapticFeedback();
    bool AllPlanesInLoop() const;

    std::vector<Ref<PlaneDoubleAirplaneSubItem>> _planes;
    int _launchStateFinishedPlanesCount = 0;
    double _tripleLoopStartedTime = 0;
    float _nextMissileTime = 0;
    int _missileLaunchedCount = 0;
    Remembered<ParticleController> _activationParticle;
    Vec3 _loopCenterPoint;
    bool _activationParticlePlayed = false;
    std::shared_ptr<Task> _hapticFeedbackLoopTask;
    int _comboPlaneMachineScore = 0;
};
