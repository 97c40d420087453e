#include "app/input/SceneInputManager.h"

#include "app/AppHost.h"
#include "app/UserFlow.h"
#include "app/dialog/DialogService.h"
#include "app/input/InputService.h"
#include "app/pool/Pooling.h"
#include "app/scene/SceneManager.h"
#include "app/ui/scroll/ScrollContent.h"
#include "app/ui/touch/ButtonBase.h"
#include "app/ui/touch/TouchPassArea.h"

static constexpr double QuickTapSeconds = 0.5, SlowTapSeconds = 0.8;  // the longest pauses between such taps
static constexpr float QuickTapDistance = 1;
static constexpr float RestingDistance = 0.25f, FlickDistance = 0.5f;

// ---- quick taps ----

/// A pass area, such as the cubes that a tutorial has lit, counts as the object behind it.
static const InteractableObject* Resolve(const InteractableObject* hit) {
    const auto* const area = dynamic_cast<const TouchPassArea*>(hit);
    return area ? area->TargetInteractable() : hit;
}

/// A list counts as one object, since its rows move up under the finger. Returns nothing where nothing can be tapped.
static std::optional<uint32_t> MeaningOf(const InteractableObject* hit) {
    const InteractableObject* const object = Resolve(hit);
    if (!object || !object->TakesTaps()) return {};
    const auto* const content = object->Object()->GetComponentAbove<ScrollContent>();
    const InteractableObject* const list = content ? content->GetScrollableArea() : nullptr;
    return (list ? list : object)->Meaning();
}

void SceneInputManager::RememberPress(Vec2 touchPosition, const InteractableObject& pressed) {
    const std::optional<uint32_t> meaning = MeaningOf(&pressed);
    if (!meaning) return;
    InputService::Instance().LastPress = {
        .place = touchPosition,
        .meaning = *meaning,
        .meaningBelow = pressed.IsBackdrop ? MeaningBelow(touchPosition, pressed) : std::nullopt,
        .objectId = Resolve(&pressed)->Id,
        .time = Time::Game(),
        .lastTapTime = Time::Game(),
    };
}

std::optional<uint32_t> SceneInputManager::MeaningBelow(Vec2 touchPosition, const InteractableObject& cover) {
    bool isBelow = false;
    for (const InteractableObject* const hit : GetHitObjects(touchPosition, TouchStartedLayerMask)) {
        if (const auto meaning = MeaningOf(hit); isBelow && meaning) return meaning;
        if (hit == &cover) isBelow = true;
    }
    return {};
}

bool SceneInputManager::IsRestOfPress(Vec2 touchPosition) {
    const std::optional<Press>& press = InputService::Instance().LastPress;
    const InteractableObject* const touched = Resolve(GetHitObject(touchPosition, TouchStartedLayerMask));
    if (!press || !touched) return false;
    const bool isNextScene = press->time < _startTime;  // which comes up later than a dialog does
    const bool isCostly = touched->IsCostly && MeaningOf(touched) != press->meaningBelow;
    const double pause = isCostly || isNextScene ? SlowTapSeconds : QuickTapSeconds;
    const double now = Time::Game();
    const bool wasDown = now == press->time;
    // Long enough for two more taps. Whoever taps on and on is answered then.
    const bool isQuick = now - press->lastTapTime < pause && now - press->time < 2 * pause &&
                         (touchPosition - press->place).Length() < QuickTapDistance;
    if (!wasDown && !isQuick) return false;
    return (press->ignoresRepetition && touched->Id == press->objectId) ||
           (MeaningOf(touched) != press->meaning &&
            MeaningOf(GetHitObject(press->place, TouchStartedLayerMask)) != press->meaning);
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
    const bool isRest = IsRestOfPress(position);
    if (std::optional<Press>& press = InputService::Instance().LastPress;
        press && !isRest && (position - press->place).Length() >= QuickTapDistance)
        press.reset();
    AfterTouchEnd(position);  // the previous touch never ended
    const std::vector<InteractableObject*>& hits = GetHitObjects(position, TouchStartedLayerMask);
    if (hits.empty()) return OnTouchStartedWithoutHit(touchPosition);

    // Select both before notifying either, since their handlers may run another query.
    const bool isTaken = !isRest && DialogService::Instance().AreTapsTaken();
    if (!hits.front()->IsScroll()) (isTaken ? _selectedHitObjectOnStart : _ignoredHitObjectOnStart) = hits.front();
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
    VerticalScrollableArea* const area = _selectedVerticalScrollableArea.Get();
    // A quick flick may end before a frame has seen it move. A finger that only rolls a little as it leaves still taps.
    const bool isFlick = !_selectedHitObjectOnStart || (position - _touchStart).Length() > FlickDistance;
    if (area && !area->ScrollStarted && isFlick && ExceptionalSceneSpecificScrollCheck()) area->Scroll(position);
    if (area && !area->ScrollStarted) area->CancelScroll();  // a tap may have stopped the list beyond its end
    if (area && area->ScrollStarted) {
        area->OnTouchEnded.Raise(position);
    } else if (InteractableObject* const top = GetHitObject(FollowStart(position), TouchEndedLayerMask); !top) {
        OnTouchEndWithoutHit(touchPosition);
    } else if (top->Object()->TouchLayer() != InteractableAllLayer) {
        top->OnTouchEnded.Raise(position);  // wherever the touch began
    } else if (IsOnStart(top) && std::exchange(_selectedHitObjectOnStartWaiting, false)) {
        RememberPress(position, *top);
        top->OnTouchEnded.Raise(position);
    } else if (top == _ignoredHitObjectOnStart.Get()) {
        if (const auto* const button = dynamic_cast<const ButtonBase*>(Resolve(top)))  // and not the board
            InputService::Instance().LogIgnoredTap(*button, "too soon after another tap or a new dialog");
    }
    AfterTouchEnd(position);
}

void SceneInputManager::TouchCancelled(Vec3 touchPosition) {
    if (VerticalScrollableArea* const area = _selectedVerticalScrollableArea.Get()) area->CancelScroll();
    AfterTouchEnd(touchPosition.XY());
}

void SceneInputManager::AfterTouchEnd(Vec2 touchPosition) {
    if (std::optional<Press>& press = InputService::Instance().LastPress) press->lastTapTime = Time::Game();
    const Ref<InteractableObject> start = std::exchange(_selectedHitObjectOnStart, {});
    _ignoredHitObjectOnStart = {};
    _selectedVerticalScrollableArea = {};
    if (std::exchange(_selectedHitObjectOnStartWaiting, false) && start) start->OnTouchCancelled.Raise(touchPosition);
}

void SceneInputManager::EscapeButtonTriggered() {
    if (SceneManager::Instance().SceneChangeInProgress() || DialogService::Instance().IsAnyActiveDialog()) return;
    AppHost::Instance().SetUserFlowAction(UserFlowAction::EscapeButton);
    OnEscapeButtonActivated();
}
