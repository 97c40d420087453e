/*
 * Flies one airplane of the formation up its own copy of the climb, and then wherever the manager
 * puts it on the circle. UpdatePosition serves the climb, LoopStarted marks the change, and
 * SetLoopPosition takes over from there.
 */
#include "items/planes/PlaneDoubleAirplaneSubItem.h"

#include "app/resources/ResourcesService.h"
#include "board/Level.h"
#include "board/grid/Grid.h"
#include "items/effects/TrailController.h"
#include "items/planes/PlaneAirplaneAnimationController.h"

REGISTER_COMPONENT(PlaneDoubleAirplaneSubItem);

void PlaneDoubleAirplaneSubItem::Describe(Description<PlaneDoubleAirplaneSubItem>& d) {
    d.Base<PlaneAbstractAirplaneSubItem>();
    FIELD(_spriteRenderers);
}

void PlaneDoubleAirplaneSubItem::Initialize(const PathFollower& path, Vec3 loopCenterPoint, int planeIndex) {
    _bezierCurve = std::make_unique<SteppedBezierCurve>(path.WayPoints);
    _bezierCurve->SpeedDistancePeriods = path.SpeedDistancePeriods;
    _loopCenterPosition = loopCenterPoint;
    _planeIndex = planeIndex;
    Object()->SetLocalPosition(_bezierCurve->CurrentPosition());
    // Airplanes 0, 1 and 2 are raised by 4, 2 and 0. The sum is kept so that OnRecycle can take it
    // back, or the order would grow with each reuse.
    RaiseSortingOrder(4 - 2 * planeIndex);
    _waitingTime = PlaneLaunchWaitTime + ExtraPlaneWait * float(planeIndex);
    _nextLaunchTime = Time::Game();
}

void PlaneDoubleAirplaneSubItem::RaiseSortingOrder(int difference) {
    for (const Ref<SpriteRenderer>& renderer : _spriteRenderers) renderer->SetOrder(renderer->Order() + difference);
    _raisedOrder += difference;
}

bool PlaneDoubleAirplaneSubItem::UpdatePosition() {
    const bool isAtEnd = PlaneAbstractAirplaneSubItem::UpdatePosition();
    // It jolts once with each airplane that starts before it, and then with its own engine.
    if (_launchAnimationPlayedCount > _planeIndex || Time::Game() < _nextLaunchTime) return isAtEnd;
    // Airplane 2 jolts at 0 and 0.23 seconds, starts its own engine at 0.46 and takes off at 0.69.
    if (_launchAnimationPlayedCount == _planeIndex) _throttleParticle->Play();
    _animationController->PlayLaunchAnimation();
    ++_launchAnimationPlayedCount;
    _nextLaunchTime += ExtraPlaneWait;
    return isAtEnd;
}

void PlaneDoubleAirplaneSubItem::LoopStarted() {
    _launchStateFinished = true;
    _animationController->PlayLoopAnimation();
    PlayTrail(PoolingExtensions::Spawn(
        ResourcesService::Instance().GetTemplate<TrailController>("ItemEffects/DoublePlaneTrail"),
        Level::Instance().Grid->ParticleContainer.Get()));
}

void PlaneDoubleAirplaneSubItem::SetLoopPosition(Vec3 loopPosition) {
    Object()->SetLocalPosition(_loopCenterPosition + loopPosition);
    // Clockwise flight points 90 degrees behind the offset, and the sprite needs another 135 off;
    // -225 is the same as +135. At the top, where the offset is at 90, this gives 225, the heading
    // for flying right.
    SetHeading(std::atan2(loopPosition.y, loopPosition.x) * 180 / Pi + 135);
    MoveTrail();
}

void PlaneDoubleAirplaneSubItem::OnRecycle() {
    PlaneAbstractAirplaneSubItem::OnRecycle();
    RaiseSortingOrder(-_raisedOrder);
    _launchStateFinished = false;
    _launchAnimationPlayedCount = 0;
}
