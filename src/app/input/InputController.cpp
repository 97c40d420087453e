#include "app/input/InputController.h"

#include <algorithm>

#include "app/camera/CameraService.h"
#include "app/log/LogManager.h"
#include "app/util/ExecutionOrderConstants.h"
#include "engine/core/Time.h"

REGISTER_COMPONENT(InputController);

static constexpr double TogetherSeconds = 0.03;  // between the fingers of one gesture
static constexpr double LongestTapSeconds = 0.5;
static constexpr float RestingReach = 0.5f;       // world units; a resting hand trembles within it
static constexpr double LongestPauseSeconds = 1;  // in a drag; a resting hand takes longer to drift by `RestingReach`

void InputController::Describe(Description<InputController>& d) {
    d.UpdateOrder(ExecutionOrderConstants::InputController);
}

void InputController::OnCreate() {
    _camera = CameraService::Instance().Camera;
    LogManager::LogInfo(LogTag::Input, "Touch Input initialized.");
}

void InputController::Enable(bool value) {
    _enabled = value;
    _fingers.clear();  // their ends would be missed
}

void InputController::Update() {
    if (!_enabled) return;
    for (const Touch& touch : Input::Touches()) Track(touch);
    while (!_fingers.empty() && FollowFirst()) {
    }
    if (Input::IsBackPressed()) EscapeButtonTriggered.Raise();
}

static bool HasEnded(const Touch& touch) {
    return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled;
}

void InputController::Track(const Touch& touch) {
    const double now = Time::Real();
    if (touch.phase == TouchPhase::Began) {
        const bool isAlone = _fingers.empty() || HasEnded(_fingers.back().touch);
        if (!isAlone && now - _fingers.back().placeTime < TogetherSeconds) return;
        _fingers.push_back({touch, touch.position, touch.position, now});
        return;
    }
    const auto finger = std::ranges::find_if(_fingers, [&touch](const Finger& known) {
        return known.touch.finger == touch.finger && !HasEnded(known.touch);
    });
    if (finger == _fingers.end()) return;
    finger->touch = touch;
    const Vec2 way = _camera->ScreenToWorld(touch.position) - _camera->ScreenToWorld(finger->place);
    if (way.Length() < RestingReach) return;
    finger->isMoving = now - finger->placeTime < LongestPauseSeconds;
    finger->place = touch.position;
    finger->placeTime = now;
}

bool InputController::IsResting(const Finger& finger) {
    return Time::Real() - finger.placeTime >= (finger.isMoving ? LongestPauseSeconds : LongestTapSeconds);
}

bool InputController::FollowFirst() {
    const bool isNew = !std::exchange(_fingers.front().isFollowed, true);
    const Finger first = _fingers.front();  // a handler may clear the list
    const Vec3 position(_camera->ScreenToWorld(first.touch.position));
    if (isNew) {
        TouchStarted.Raise(Vec3(_camera->ScreenToWorld(first.start)));
        if (first.touch.phase != TouchPhase::Began) TouchMoved.Raise(position);  // on its way while it waited
        return false;
    }
    if (first.isMoving && !IsResting(first)) _fingers.resize(1);  // a drag
    const bool isOver = HasEnded(first.touch) || (_fingers.size() > 1 && IsResting(first));
    if (isOver) _fingers.erase(_fingers.begin());
    if (!isOver)
        TouchMoved.Raise(position);
    else
        (first.touch.phase == TouchPhase::Ended ? TouchEnded : TouchCancelled).Raise(position);
    return isOver;
}
