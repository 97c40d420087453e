#include "app/input/SceneInputManager.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/dialog/DialogService.h"
#include "app/scene/SceneManager.h"
#include "app/ui/scroll/VerticalScrollableArea.h"

static constexpr double DoubleTapSeconds = 0.5;
static constexpr float DoubleTapDistance = 1;

bool SceneInputManager::IsRestOfDoubleTap(Vec2 touchPosition) const {
    return _hasTouchedDialog && !DialogService::Instance().IsAnyActiveDialog() &&
           Time::Real() - _lastEndTime < DoubleTapSeconds && (touchPosition - _lastEnd).Length() < DoubleTapDistance;
}

void SceneInputManager::TouchStarted(Vec3 touchPosition) {
    const Vec2 position = touchPosition.XY();
    _isTouchIgnored = IsRestOfDoubleTap(position);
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
    if (_selectedHitObjectOnStart) {
        _selectedHitObjectOnStartWaiting = true;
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
        const bool isOnStart = GetHitObject(position, TouchStartedLayerMask) == start;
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
    if (area && !area->ScrollStarted) area->CancelScroll();  // a tap may have stopped the list beyond its end
    if (area && area->ScrollStarted) {
        area->OnTouchEnded.Raise(position);
    } else if (InteractableObject* const top = GetHitObject(position, TouchEndedLayerMask); !top) {
        OnTouchEndWithoutHit(touchPosition);
    } else if (top->Object()->TouchLayer() != InteractableAllLayer) {
        top->OnTouchEnded.Raise(position);  // wherever the touch began
    } else if (_selectedHitObjectOnStart == top && std::exchange(_selectedHitObjectOnStartWaiting, false)) {
        top->OnTouchEnded.Raise(position);
    }
    AfterTouchEnd(position);
}

void SceneInputManager::TouchCancelled(Vec3 touchPosition) {
    if (VerticalScrollableArea* const area = _selectedVerticalScrollableArea.Get()) area->CancelScroll();
    AfterTouchEnd(touchPosition.XY());
}

void SceneInputManager::AfterTouchEnd(Vec2 touchPosition) {
    if (!_isTouchIgnored) {
        _lastEnd = touchPosition;
        _lastEndTime = Time::Real();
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
