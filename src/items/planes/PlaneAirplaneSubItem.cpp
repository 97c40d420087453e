/*
 * Flies an airplane along one curve made of a climb and a loop, and turns it into missiles at the
 * end. Initialize builds the curve in an order that matters: the climb, then the loop that joins
 * it at way point 10, then the speeds, which depend on where the loop lies. In each frame the base
 * class moves the airplane first, and the curve's NextIndex then tells when the effects of the
 * loop are due.
 */
#include "items/planes/PlaneAirplaneSubItem.h"

#include "app/curves/BezierUtils.h"
#include "app/resources/ResourcesService.h"
#include "app/ui/effects/ParticleController.h"
#include "board/Level.h"
#include "board/grid/Grid.h"
#include "board/planes/PlaneMachineService.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "items/effects/TrailController.h"
#include "items/planes/PlaneAirplaneAnimationController.h"
#include "items/specials/PlaneMachineItem.h"

REGISTER_COMPONENT(PlaneAirplaneSubItem);

void PlaneAirplaneSubItem::Initialize(PlaneMachineItem& item) {
    PlaneAbstractAirplaneSubItem::Initialize(item);
    _missileTemplate = item.GetMissileTemplate();
    _isTutorialItem = item.IsTutorialItem;
    const Vec3 start = item.RootItem()->GetLocalPosition();
    Object()->SetLocalPosition(start);
    CreateSteppedBezierCurve(start);
    AddLoopToWayPoints();
    SetSpeedChangePeriods();
    _throttleParticle->Play();
    PrepareAndPlayLaunchAnimation();
    AudioService::Instance().Play(AudioTag::Item_Plane_Throttle);
}

// The tutorial airplane runs this first and then replaces both the wait and the clip.
void PlaneAirplaneSubItem::PrepareAndPlayLaunchAnimation() {
    _waitingTime = PlaneLaunchWaitTime;
    _animationController->PlayLaunchAnimation();
}

// ---- the path ----

void PlaneAirplaneSubItem::CreateSteppedBezierCurve(Vec3 start) {
    const float center = Level::Instance().Grid->GridCenter.x;
    // The limits keep a start near the left edge from leading too far out. With the centre at 0, a
    // start at x = -4 would end at -6 but is held at -4.5, while a start at 1 ends at -1.
    const Vec3 control(std::max(start.x - 1.5f, center - 6), start.y + 0.5f, start.z);
    const Vec3 end(std::max(start.x - 2, center - 4.5f), start.y + 2, start.z);
    _bezierCurve = std::make_unique<SteppedBezierCurve>(start, control, end, BezierIndexCount);
}

void PlaneAirplaneSubItem::AddLoopToWayPoints() {
    _distanceToLoop =
        BezierUtils::AddLoopToWayPoints(*_bezierCurve, int(Radius), LoopStartWayPointIndex, LoopIndexCount);
}

void PlaneAirplaneSubItem::SetSpeedChangePeriods() {
    const float toLoop = _distanceToLoop;
    // The first step of the loop stands for the length of all 30, so the loop must already be in
    // the way points.
    const float step =
        Distance(_bezierCurve->WayPoints[LoopStartWayPointIndex], _bezierCurve->WayPoints[LoopStartWayPointIndex + 1]);
    const auto add = [this](float from, float to, float startSpeed, float endSpeed) {
        _bezierCurve->SpeedDistancePeriods.push_back(
            std::make_shared<SpeedDistancePeriod>(from, to, startSpeed, endSpeed));
    };
    _bezierCurve->Speed = 10;
    add(0, 0.66f * toLoop, 15, 15);
    // The airplane is slowest a quarter of the way round, at 7.5 of 30 steps. With 3 units to the
    // loop and steps of 0.2, it slows from 1.98 to 4.5, speeds up until 7.5 and keeps 20 until 9.
    add(0.66f * toLoop, toLoop + 7.5f * step, 15, 9);
    add(toLoop + 7.5f * step, toLoop + 22.5f * step, 9, 20);
    add(toLoop + 22.5f * step, toLoop + 30 * step, 20, 20);
}

// ---- the flight ----

bool PlaneAirplaneSubItem::UpdatePosition() {
    const bool isAtEnd = PlaneAbstractAirplaneSubItem::UpdatePosition();
    // The flags let each effect start once, although the index stays past its limit in the frames
    // that follow.
    if (!_loopAnimationStarted && _bezierCurve->NextIndex >= LoopStartWayPointIndex) {
        _loopAnimationStarted = true;
        _animationController->PlayLoopAnimation();
        PlayTrail(InstantiateTrail());
    }
    // Way point 40 is where the loop closes. The burst is placed on the last way point, as the
    // airplane may not have reached it yet.
    if (!_loopAnimationFinished && _bezierCurve->NextIndex >= LoopStartWayPointIndex + LoopIndexCount) {
        _loopAnimationFinished = true;
        PlayTransformationParticle();
    }
    if (!isAtEnd) return false;
    PlaneMachineService::Instance().CreatePlaneMissiles(_missileTemplate, Object()->LocalPosition(), _isTutorialItem);
    HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceShort);
    AudioService::Instance().Play(AudioTag::Item_PlaneMissile_Split);
    return true;
}

TrailController* PlaneAirplaneSubItem::InstantiateTrail() {
    return PoolingExtensions::Spawn(ResourcesService::Instance().GetTemplate<TrailController>("ItemEffects/PlaneTrail"),
                                    Level::Instance().Grid->ParticleContainer.Get());
}

ParticleController* PlaneAirplaneSubItem::InstantiateTransformationParticle() {
    return PoolingExtensions::Spawn(ResourcesService::Instance().GetTemplate<ParticleController>(
                                        "ItemParticles/PlaneAirplaneTransformationExplode"),
                                    Level::Instance().Grid->Container.Get());
}

void PlaneAirplaneSubItem::PlayTransformationParticle() {
    ParticleController* const particle = InstantiateTransformationParticle();
    // Without a particle the flight goes on and still ends in missiles.
    if (!particle) return;
    particle->Object()->SetLocalPosition(_bezierCurve->WayPoints.back());
    particle->Play();
}

void PlaneAirplaneSubItem::OnRecycle() {
    PlaneAbstractAirplaneSubItem::OnRecycle();
    // A reused airplane would otherwise fly its loop without clip, trail or burst. The distance to
    // the loop needs no reset, since Initialize computes it again.
    _loopAnimationStarted = _loopAnimationFinished = false;
}
