#include "engine/input/InputSystem.h"

#include "engine/core/World.h"
#include "engine/input/InputField.h"
#include "engine/input/Keyboard.h"

namespace {

struct InputEvent {
    enum Kind : uint8_t { Finger, Back } kind = Finger;
    Touch touch;
};

struct State {
    std::vector<InputEvent> arrived;  // events not yet reported by a frame, in order
    std::vector<Touch> down;          // the fingers that are down after all received events
    std::vector<Touch> touches;       // as this frame reports them, in the order in which they began
    bool isBackPressed = false;
    bool isMouseLost = false;  // cancelled: ignored until its button is released
};
State state;

const FrameStep beginFrame(Phase::Platform, InputSystem::BeginFrame);
const EngineReset forget([] { state = {}; });

template <class List> auto FindFinger(List& touches, int finger) {
    return std::find_if(touches.begin(), touches.end(),
                        [finger](const Touch& touch) { return touch.finger == finger; });
}

bool HasEnded(const Touch& touch) { return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled; }

/// Returns false if the event would overwrite what this frame already reports for that finger.
bool Report(const Touch& event) {
    const auto touch = FindFinger(state.touches, event.finger);
    if (event.phase == TouchPhase::Began) {
        if (touch != state.touches.end()) return false;
        state.touches.push_back(event);
        return true;
    }
    if (touch->phase == TouchPhase::Began || HasEnded(*touch)) return false;
    *touch = event;
    return true;
}

}  // namespace

// ---- incoming events ----

void InputSystem::FeedTouch(int finger, Vec2 pixels, TouchPhase phase) {
    const auto known = FindFinger(state.down, finger);
    const Touch touch{finger, pixels, phase};
    if (phase == TouchPhase::Began) {
        if (known != state.down.end()) FeedTouch(finger, known->position, TouchPhase::Cancelled);  // its end was lost
        state.down.push_back(touch);
    } else if (known == state.down.end()) {
        return;  // it began before the game could see it
    } else if (HasEnded(touch)) {
        state.down.erase(known);
    } else {
        known->position = pixels;
    }
    state.arrived.push_back({InputEvent::Finger, touch});
}

void InputSystem::FeedMouse(Vec2 pixels, bool held) {
    const bool wasHeld = FindFinger(state.down, 0) != state.down.end();
    state.isMouseLost &= held;
    if (state.isMouseLost) return;
    if (held)
        FeedTouch(0, pixels, wasHeld ? TouchPhase::Moved : TouchPhase::Began);
    else if (wasHeld)
        FeedTouch(0, pixels, TouchPhase::Ended);
}

void InputSystem::FeedBack() {
    if (Keyboard::IsVisible()) return KeyboardInput::LoseFocus();
    state.arrived.push_back({InputEvent::Back, {}});
}

void InputSystem::FeedText(const std::string& utf8) { KeyboardInput::TypeText(utf8); }

void InputSystem::FeedComposition(const std::string& utf8) { KeyboardInput::Compose(utf8); }

void InputSystem::FeedKey(Key key) {
    switch (key) {
        case Key::Backspace: return KeyboardInput::Backspace();
        case Key::Return: return KeyboardInput::Return();
        case Key::Escape: return Keyboard::IsVisible() ? KeyboardInput::Escape() : FeedBack();
    }
}

void InputSystem::CancelAll() {
    state.isMouseLost = FindFinger(state.down, 0) != state.down.end();
    for (const Touch& touch : std::exchange(state.down, {}))
        state.arrived.push_back({InputEvent::Finger, {touch.finger, touch.position, TouchPhase::Cancelled}});
    KeyboardInput::LoseFocus();
}

// ---- what the frame reports ----

void InputSystem::BeginFrame() {
    std::erase_if(state.touches, HasEnded);
    for (Touch& touch : state.touches) touch.phase = TouchPhase::Stationary;
    state.isBackPressed = false;

    // In order, up to the first event that must wait for the next frame.
    size_t reported = 0;
    for (; reported < state.arrived.size(); ++reported) {
        const InputEvent& event = state.arrived[reported];
        if (event.kind == InputEvent::Back ? std::exchange(state.isBackPressed, true) : !Report(event.touch)) break;
    }
    state.arrived.erase(state.arrived.begin(), state.arrived.begin() + long(reported));
}

std::span<const Touch> Input::Touches() { return state.touches; }
bool Input::IsBackPressed() { return state.isBackPressed; }
