/*
 * Leads three airplanes through a climb into a shared circle, then bursts them and sends missiles
 * from its centre. The manager's curve is only a pattern: Initialize cuts it where the circle
 * begins and gives each airplane a copy, and UpdatePosition moves the airplanes instead of the
 * manager. The clock for the burst, the salvos and the end starts when the third airplane joins.
 * The airplanes are gone after the burst, but the manager stays until its salvos have left.
 */
#include "items/planes/PlaneDoubleAirplaneManagerSubItem.h"

#include "app/resources/ResourcesService.h"
#include "app/ui/effects/ParticleController.h"
#include "board/Level.h"
#include "board/grid/Grid.h"
#include "board/planes/PlaneMachineGeneratorService.h"
#include "board/planes/PlaneMachineService.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "items/planes/PlaneDoubleAirplaneSubItem.h"
#include "items/specials/PlaneMachineItem.h"

REGISTER_COMPONENT(PlaneDoubleAirplaneManagerSubItem);

static constexpr int PlaneCount = 3, SalvoCount = 3;
static constexpr float HapticFeedbackLoopDelay = 0.38f, HapticFeedbackLoopTime = 4.6f, HapticFeedbackInterval = 0.02f;

void PlaneDoubleAirplaneManagerSubItem::Initialize(PlaneMachineItem& item) {
    PlaneAbstractAirplaneSubItem::Initialize(item);
    _comboPlaneMachineScore = item.ComboPlaneMachineScore;
    _missileTemplate = item.GetMissileTemplate();
    CreateClimb(item.RootItem()->GetLocalPosition());
    CalculateLoopPoints();
    CreatePlanes();
    StartHapticFeedback();
    AudioService::Instance().Play(AudioTag::Item_PlanePlane_Throttle);
    _nextMissileTime = MissileTime;
}

// ---- the path ----

void PlaneDoubleAirplaneManagerSubItem::CreateClimb(Vec3 start) {
    // With the centre at 0, a start at x = -3 would end at -4.5, so the end is held at -3.5 and
    // raised from 1.5 to 2.5 above the start. A start at 4 is 1 too far right, so control and end
    // both move left by 1 and the climb ends at 1.5.
    const float center = Level::Instance().Grid->GridCenter.x, fromCenter = start.x - center;
    Vec3 control(std::max(start.x - 1.2f, center - 5), start.y + 0.4f, start.z), end = start + Vec2(-1.5f, 1.5f);
    // The circle stays on the screen.
    if (fromCenter - 1.5f < -3.5f) {
        end.x = center - 3.5f;
        control.y += 1;
        end.y += 1;
    }
    if (fromCenter > 3) {
        control.x -= fromCenter - 3;
        end.x -= fromCenter - 3;
    }
    _bezierCurve = std::make_unique<SteppedBezierCurve>(start, control, end, BezierIndexCount);
    _bezierCurve->SpeedDistancePeriods.push_back(
        std::make_shared<SpeedDistancePeriod>(0, _bezierCurve->Length(), LaunchSpeed, LaunchSpeed));
}

/// The last way point of the climb lies on the circle, whose centre is to the right of the way there.
void PlaneDoubleAirplaneManagerSubItem::CalculateLoopPoints() {
    std::vector<Vec3>& wayPoints = _bezierCurve->WayPoints;
    // Drops what lies beyond way point 10, so that the climb ends where the circle begins.
    wayPoints.resize(LoopStartWayPointIndex + 1);
    const Vec2 direction =
        (wayPoints[LoopStartWayPointIndex] - wayPoints[LoopStartWayPointIndex - 1]).XY().Normalized();
    // This is the direction turned a quarter clockwise. A climb along (-0.6, 0.8) puts the centre
    // at (1.2, 0.9) from the last way point, and the airplanes go on clockwise without a bend.
    _loopCenterPoint = wayPoints.back() + Vec2(direction.y, -direction.x) * LoopStartRadius;
}

void PlaneDoubleAirplaneManagerSubItem::CreatePlanes() {
    const auto source =
        ResourcesService::Instance().GetTemplate<PlaneDoubleAirplaneSubItem>("SubItems/PlaneDoubleAirplaneSubItem");
    for (int i = 0; i < PlaneCount; ++i) {
        PlaneDoubleAirplaneSubItem* const plane =
            PoolingExtensions::Spawn(source, Level::Instance().Grid->Container.Get());
        plane->Initialize(*_bezierCurve, _loopCenterPoint, i);
        _planes.emplace_back(plane);
    }
}

// ---- the flight ----

bool PlaneDoubleAirplaneManagerSubItem::AllPlanesInLoop() const {
    return _launchStateFinishedPlanesCount == PlaneCount;
}

bool PlaneDoubleAirplaneManagerSubItem::UpdatePosition() {
    // The speed stays at 9 until all airplanes are in. They start 0.23 seconds apart, which makes
    // 2.07 radians, close to a third of the circle. From then on they turn by the same angle and
    // keep that spacing.
    float radius = LoopStartRadius, speed = LoopStartSpeed, elapsed = 0;
    if (AllPlanesInLoop()) {
        elapsed = float(Time::Game() - _tripleLoopStartedTime);
        // Halfway through the change, at 0.425 seconds, the radius is 1.35 and the speed 11.75.
        radius = Lerp(LoopStartRadius, LoopEndRadius, std::clamp(elapsed / RadiusChangeTime, 0.0f, 1.0f));
        speed = Lerp(LoopStartSpeed, LoopEndSpeed, std::clamp(elapsed / SpeedChangeTime, 0.0f, 1.0f));
        TryLaunchMissiles(elapsed);
        TryActivate(elapsed);
    }
    MovePlanes(radius, speed * Time::Delta());
    // Elapsed is 0 while an airplane is still climbing, so the flight can't end before the circle
    // is complete.
    return elapsed > AllTime;
}

void PlaneDoubleAirplaneManagerSubItem::TryLaunchMissiles(float elapsed) {
    // Salvos are due after 1.03, 1.23 and 1.43 seconds. The loop catches up after a long frame, so
    // a jump from 1.0 to 1.7 still launches all three before the manager is removed.
    while (_missileLaunchedCount < SalvoCount && elapsed > _nextMissileTime) {
        _nextMissileTime += MissileInterval;
        PlaneMachineService::Instance().CreatePlaneMissiles(_missileTemplate, _loopCenterPoint, false);
        TryStopHapticFeedback();
        HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceShort);
        if (++_missileLaunchedCount == 1) AudioService::Instance().Play(AudioTag::Item_PlaneMissile_Split);
    }
}

static ParticleController* PlayAmongEffects(const char* path, Vec3 position) {
    ParticleController* const particle =
        PoolingExtensions::Spawn(ResourcesService::Instance().GetTemplate<ParticleController>(path),
                                 Level::Instance().Grid->ParticleContainer.Get());
    if (!particle) return nullptr;
    particle->Object()->SetLocalPosition(position);
    particle->Play();
    return particle;
}

/// The airplanes burst; their missiles appear a moment later.
void PlaneDoubleAirplaneManagerSubItem::TryActivate(float elapsed) {
    if (_activationParticlePlayed || elapsed <= ActivationTime) return;
    _activationParticlePlayed = true;
    PlayAmongEffects("ItemParticles/DoublePlaneActivationExplodeParticle", _loopCenterPoint);
    // The circle's centre is local to the container, while the score is given a place in the
    // world.
    const Vec2 place = Level::Instance().Grid->Container->LocalToWorld(_loopCenterPoint.XY());
    PlaneMachineGeneratorService::Instance().AddScore(Vec3(place), _comboPlaneMachineScore, ParticleDelayTime, true);
    RemoveAllPlanes();
    AudioService::Instance().Play(AudioTag::Item_Bomb_Explode1);
}

// Turns (0, 1) by a quarter into (1, 0).
static Vec2 TurnedClockwise(Vec2 v, float angle) {
    const float sin = std::sin(angle), cos = std::cos(angle);
    return {v.x * cos + v.y * sin, v.y * cos - v.x * sin};
}

void PlaneDoubleAirplaneManagerSubItem::MovePlanes(float radius, float angle) {
    for (const Ref<PlaneDoubleAirplaneSubItem>& plane : _planes) {
        float planeAngle = angle;
        if (!plane->LaunchStateFinished()) {
            if (!plane->UpdatePosition()) continue;
            OnPlaneInLoop(*plane);
            // An airplane that overshot the climb by 0.06 at speed 12 has 0.005 seconds left and
            // turns by 0.045 radians. Without this the spacing would depend on the frame rate.
            planeAngle = plane->OverflowTime() * LoopStartSpeed;  // the rest of the frame
        }
        // Scaling the turned offset to the radius tightens the circle and keeps rounding errors
        // from adding up.
        plane->SetLoopPosition(Vec3(TurnedClockwise(plane->LoopPosition().XY(), planeAngle).Normalized() * radius));
    }
}

void PlaneDoubleAirplaneManagerSubItem::OnPlaneInLoop(PlaneDoubleAirplaneSubItem& plane) {
    if (++_launchStateFinishedPlanesCount == 1)
        _activationParticle = PlayAmongEffects("ItemParticles/DoublePlaneActivateParticle", _loopCenterPoint);
    if (AllPlanesInLoop()) {
        _tripleLoopStartedTime = Time::Game();
        // The manager doesn't run the base class's UpdatePosition, so it lets go of the starting
        // cells here.
        UnlockLockedCells();
    }
    plane.LoopStarted();
}

// ---- haptics ----

static Routine Tremble() {
    // The end is fixed before the delay, so the trembling itself lasts 4.22 seconds at most.
    const double end = Time::Real() + HapticFeedbackLoopTime;
    co_await Seconds(HapticFeedbackLoopDelay);
    while (Time::Real() < end) {
        HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
        co_await Seconds(HapticFeedbackInterval);
    }
}

void PlaneDoubleAirplaneManagerSubItem::StartHapticFeedback() {
    HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceDoublePlane);
    // The task runs in the level session's scope, so it is kept here for the first salvo or Remove
    // to end it.
    _hapticFeedbackLoopTask = ScopeManager::LevelSessionScope()->CreateTask(Tremble());
}

void PlaneDoubleAirplaneManagerSubItem::TryStopHapticFeedback() {
    // Emptying the pointer makes later calls do nothing, as each salvo and Remove call this.
    if (const auto task = std::exchange(_hapticFeedbackLoopTask, nullptr)) task->Destroy();
}

// ---- teardown ----

void PlaneDoubleAirplaneManagerSubItem::RemoveAllPlanes() {
    // The list is emptied first, so the call from Remove finds nothing left after a burst.
    for (const Ref<PlaneDoubleAirplaneSubItem>& plane : std::exchange(_planes, {}))
        if (plane) plane->Remove();
}

void PlaneDoubleAirplaneManagerSubItem::Remove() {
    if (ParticleController* const particle = _activationParticle.Get()) particle->Stop(true, StopMode::StopAndClear);
    TryStopHapticFeedback();
    RemoveAllPlanes();
    PlaneAbstractAirplaneSubItem::Remove();
}

void PlaneDoubleAirplaneManagerSubItem::OnRecycle() {
    // The next missile time and the centre are left alone, because Initialize sets them again.
    _launchStateFinishedPlanesCount = _missileLaunchedCount = _comboPlaneMachineScore = 0;
    _activationParticlePlayed = false;
    _activationParticle = {};
}
