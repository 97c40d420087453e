#pragma once

#include "engine/input/Input.h"

/// Engine-internal: the window and tests feed input events in here. `BeginFrame` runs in the platform phase.
class InputSystem {
public:
    static void FeedTouch(int finger, Vec2 pixels, TouchPhase phase);
    static void FeedMouse(Vec2 pixels, bool held);         // touches as finger 0
    static void FeedBack();                                // only puts away an open keyboard, which keeps its text
    static void FeedText(const std::string& utf8);         // typed characters, for the open keyboard
    static void FeedComposition(const std::string& utf8);  // what an input method shows before it types it
    enum class Key { Backspace, Return, Escape };
    static void FeedKey(Key key);  // Escape closes an open keyboard, else it is the back key
    /// Cancels all touches, for when the system takes touch and keyboard input away.
    static void CancelAll();
    static void BeginFrame();
};
