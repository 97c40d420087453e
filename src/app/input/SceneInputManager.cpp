#include "app/input/SceneInputManager.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/dialog/DialogService.h"
#include "app/pool/Pooling.h"
#include "app/scene/SceneManager.h"
#include "app/ui/scroll/VerticalScrollableArea.h"
#include "app/ui/touch/TouchPassArea.h"

static constexpr double QuickTapSeconds = 0.5;      // from one tap to the next
static constexpr double LastQuickTapSeconds = 0.8;  // from the first tap to the last one that is ignored
static constexpr float QuickTapDistance = 1;
static constexpr float RestingDistance = 0.25f;

bool SceneInputManager::WasMeantForClosedDialog(Vec2 touchPosition) const {
    if (!_hasTouchedDialog || DialogService::Instance().IsAnyActiveDialog()) return false;
    if (Time::Frame() == _lastEndFrame) return true;  // this finger was already down when the other one closed it
    return Time::Real() - _lastTapTime < QuickTapSeconds && Time::Real() - _lastEndTime < LastQuickTapSeconds &&
           (touchPosition - _lastEnd).Length() < QuickTapDistance;
}

// ---- the pressed object ----

/// Changes when a list reuses the row of a button for something else.
static uint32_t InstanceOf(const InteractableObject& object) {
    const auto* const pooled = object.Object()->GetComponentAbove<IPoolable>();
    return pooled ? pooled->InstanceId : 0;
}

void SceneInputManager::RememberStart(Vec2 touchPosition) {
    const InteractableObject& start = *_selectedHitObjectOnStart;
    _startInstance = InstanceOf(start);
    _touchStart = touchPosition;
    _touchStartOnObject = start.Object()->WorldToLocal(touchPosition);
}

bool SceneInputManager::IsOnStart(const InteractableObject* top) const {
    const InteractableObject* const start = _selectedHitObjectOnStart.Get();
    if (!start || !top) return false;
    if (top == start) return InstanceOf(*start) == _startInstance;
    const auto* const area = dynamic_cast<const TouchPassArea*>(top);
    const auto* const startArea = dynamic_cast<const TouchPassArea*>(start);
    return area && startArea && area->TargetInteractable() == startArea->TargetInteractable();
}

Vec2 SceneInputManager::FollowStart(Vec2 touchPosition) const {
    const InteractableObject* const start = _selectedHitObjectOnStart.Get();
    const Vec2 way = touchPosition - _touchStart;
    if (!start || way.Length() > RestingDistance) return touchPosition;
    return start->Object()->LocalToWorld(_touchStartOnObject) + way;
}

// ---- a touch ----

void SceneInputManager::TouchStarted(Vec3 touchPosition) {
    const Vec2 position = touchPosition.XY();
    _isTouchIgnored = WasMeantForClosedDialog(position);
    AfterTouchEnd(position);  // the previous touch never ended
    if (_isTouchIgnored) return;
    const std::vector<InteractableObject*>& hits = GetHitObjects(position, TouchStartedLayerMask);
    _hasTouchedDialog = !hits.empty() && DialogService::Instance().IsAnyActiveDialog();
    if (hits.empty()) return OnTouchStartedWithoutHit(touchPosition);

    // Select both before notifying either, since their handlers may run another query.
    if (!hits.front()->IsScroll() && DialogService::Instance().AreTapsTaken(hits.front()))
        _selectedHitObjectOnStart = hits.front();
    for (InteractableObject* const hit : hits) {
        if (hit->IsScroll()) _selectedVerticalScrollableArea = dynamic_cast<VerticalScrollableArea*>(hit);
        if (hit->IsScroll() || !hit->IsTouchPassEnabled()) break;
    }
    const Ref<VerticalScrollableArea> area = _selectedVerticalScrollableArea;
    if (area && _selectedHitObjectOnStart && area->IsInMotion(*_selectedHitObjectOnStart))
        _selectedHitObjectOnStart = {};  // the finger only stops the list
    if (_selectedHitObjectOnStart) {
        _selectedHitObjectOnStartWaiting = true;
        RememberStart(position);
        _selectedHitObjectOnStart->OnTouchStarted.Raise(position);
    }
    if (area) area->OnTouchStarted.Raise(position);
}

void SceneInputManager::TouchMoved(Vec3 touchPosition) {
    if (_isTouchIgnored) return;
    const Vec2 position = touchPosition.XY();
    if (VerticalScrollableArea* const area = _selectedVerticalScrollableArea.Get();
        area && ExceptionalSceneSpecificScrollCheck()) {
        area->Scroll(position);
        if (area->ScrollStarted) return;
    }
    if (InteractableObject* const start = _selectedHitObjectOnStart.Get()) {
        const bool isOnStart = IsOnStart(GetHitObject(FollowStart(position), TouchStartedLayerMask));
        const bool wasWaiting = std::exchange(_selectedHitObjectOnStartWaiting, isOnStart);
        if (isOnStart)
            start->OnTouchMoved.Raise(position);
        else if (wasWaiting)
            start->OnTouchCancelled.Raise(position);
    }
    AfterTouchMoved(touchPosition);
}

void SceneInputManager::TouchEnded(Vec3 touchPosition) {
    const Vec2 position = touchPosition.XY();
    if (_isTouchIgnored) return AfterTouchEnd(position);
    VerticalScrollableArea* const area = _selectedVerticalScrollableArea.Get();
    // A quick flick may end before a frame has seen it move.
    if (area && !area->ScrollStarted && ExceptionalSceneSpecificScrollCheck()) area->Scroll(position);
    if (area && !area->ScrollStarted) area->CancelScroll();  // a tap may have stopped the list beyond its end
    if (area && area->ScrollStarted) {
        area->OnTouchEnded.Raise(position);
    } else if (InteractableObject* const top = GetHitObject(FollowStart(position), TouchEndedLayerMask); !top) {
        OnTouchEndWithoutHit(touchPosition);
    } else if (top->Object()->TouchLayer() != InteractableAllLayer) {
        top->OnTouchEnded.Raise(position);  // wherever the touch began
    } else if (IsOnStart(top) && std::exchange(_selectedHitObjectOnStartWaiting, false)) {
        top->OnTouchEnded.Raise(position);
    }
    AfterTouchEnd(position);
    _lastEndFrame = Time::Frame();
}

void SceneInputManager::TouchCancelled(Vec3 touchPosition) {
    if (VerticalScrollableArea* const area = _selectedVerticalScrollableArea.Get()) area->CancelScroll();
    AfterTouchEnd(touchPosition.XY());
}

void SceneInputManager::AfterTouchEnd(Vec2 touchPosition) {
    _lastTapTime = Time::Real();
    if (!_isTouchIgnored) {
        _lastEnd = touchPosition;
        _lastEndTime = _lastTapTime;
    }
    const Ref<InteractableObject> start = std::exchange(_selectedHitObjectOnStart, {});
    _selectedVerticalScrollableArea = {};
    if (std::exchange(_selectedHitObjectOnStartWaiting, false) && start) start->OnTouchCancelled.Raise(touchPosition);
}

void SceneInputManager::EscapeButtonTriggered() {
    if (SceneManager::Instance().SceneChangeInProgress() || DialogService::Instance().IsAnyActiveDialog()) return;
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::EscapeButton;
    OnEscapeButtonActivated();
}
