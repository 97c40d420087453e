#include "app/input/IUserInput.h"

#include <algorithm>

TouchState MouseInput::GetTouchState() const {
    if (Input::IsMouseDown()) return TouchState::Started;
    if (Input::IsMouseUp()) return TouchState::Ended;
    if (Input::IsMouseHeld()) return TouchState::Moved;
    const auto isCancelledMouse = [](const Touch& touch) {
        return touch.finger == 0 && touch.phase == TouchPhase::Cancelled;
    };
    return std::ranges::any_of(Input::Touches(), isCancelledMouse) ? TouchState::Cancelled : TouchState::None;
}
Vec2 MouseInput::GetTouchPosition() const { return Input::MousePosition(); }

TouchState TouchInput::GetTouchState() const {
    if (Input::Touches().empty()) return TouchState::None;
    switch (Input::Touches().front().phase) {
        case TouchPhase::Began: return TouchState::Started;
        case TouchPhase::Moved: return TouchState::Moved;
        case TouchPhase::Stationary: return TouchState::None;
        case TouchPhase::Ended: return TouchState::Ended;
        case TouchPhase::Cancelled: return TouchState::Cancelled;
    }
    return TouchState::None;
}
Vec2 TouchInput::GetTouchPosition() const {
    return Input::Touches().empty() ? Vec2() : Input::Touches().front().position;
}
