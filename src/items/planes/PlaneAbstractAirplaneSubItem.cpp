#include "items/planes/PlaneAbstractAirplaneSubItem.h"

#include "board/StateService.h"
#include "board/grid/Cell.h"
#include "items/effects/TrailController.h"
#include "items/planes/PlaneAirplaneAnimationController.h"
#include "items/specials/PlaneMachineItem.h"

static constexpr float TrailRecycleTime = 0.5f;

void PlaneAbstractAirplaneSubItem::Describe(Description<PlaneAbstractAirplaneSubItem>& d) {
    FIELDS(_animationController, _trailParticle, _throttleParticle, _planeTransform, _shadowTransform);
}

PlaneAbstractAirplaneSubItem::PlaneAbstractAirplaneSubItem() = default;
PlaneAbstractAirplaneSubItem::~PlaneAbstractAirplaneSubItem() = default;

// ---- locks ----

void PlaneAbstractAirplaneSubItem::Initialize(PlaneMachineItem& item) {
    _logicHold = StateService::Instance().LogicLock.Hold();
    _lockedCells = item.TakeComboCells();
    if (Cell* const cell = item.LogicalCell(); cell && _lockedCells.empty()) {
        cell->FallLockCounter.Increase();
        _lockedCells = {cell};
    }
}

void PlaneAbstractAirplaneSubItem::UnlockLockedCells() {
    for (Cell* const cell : std::exchange(_lockedCells, {})) cell->FallLockCounter.Decrease();
}

// ---- the flight ----

bool PlaneAbstractAirplaneSubItem::UpdatePosition() {
    float deltaTime = Time::Delta();
    if (_waitingTime >= 0) {
        if (deltaTime < _waitingTime) {
            _waitingTime -= deltaTime;
            return false;
        }
        deltaTime -= _waitingTime;
        _waitingTime = -1;
        _trailParticle->Play();
        UnlockLockedCells();
    }
    const bool isAtEnd = _bezierCurve->Update(deltaTime);
    Object()->SetLocalPosition(_bezierCurve->CurrentPosition());
    if (isAtEnd) return true;
    SetHeading(Heading(_bezierCurve->LastMoveVector));
    _shadowTransform->SetLocalPosition(
        Vec2(0, ShadowDropHeight * std::min(_bezierCurve->TotalMovedDistance / PlaneAscendingDistance, 1.0f)));
    MoveTrail();
    return false;
}

void PlaneAbstractAirplaneSubItem::SetHeading(float degrees) {
    _planeTransform->SetRotation(degrees);
    _shadowTransform->SetRotation(degrees);
}

void PlaneAbstractAirplaneSubItem::PlayTrail(TrailController* trail) {
    _trail = trail;
    if (!trail) return;
    MoveTrail();
    trail->Play();
}

void PlaneAbstractAirplaneSubItem::MoveTrail() {
    if (_trail) _trail->Object()->SetPosition(Object()->Position());
}

// ---- teardown ----

void PlaneAbstractAirplaneSubItem::Remove() {
    _logicHold.Release();
    UnlockLockedCells();
    if (_trail) _trail->WaitAndRecycle(TrailRecycleTime);
    _trail = nullptr;
    PoolingExtensions::Recycle(*this);
}

void PlaneAbstractAirplaneSubItem::OnRecycle() {
    _planeTransform->SetLocalPosition(Vec3());
    _planeTransform->SetLocalRotation(0);
    _planeTransform->SetLocalScale(1);
    _shadowTransform->SetLocalPosition(Vec3());
    _shadowTransform->SetLocalRotation(0);
    _trailParticle->Stop();
    _throttleParticle->Stop();
    _animationController->ResetAnimator();
}
