#pragma once

#include <string>

/// Engine-internal: the system window and its graphics context. The rendered picture has its own size and is scaled and
/// letterboxed into the window.
class Window {
public:
    /// `offscreen` draws without a display. A size of 0 fills a display that is held upright, and is that of a phone on
    /// a wide one.
    static bool Open(const std::string& title, int width, int height, bool offscreen);
    /// False if the last `Open` found no display, and said so.
    static bool HasDisplay();
    static void Close();
    static bool IsOpen();
    /// Hands the system's events to the input system; false when the window was closed. Waits while minimised.
    static bool PollEvents();
    /// Shows the drawn frame and waits for the next one, at most 60 times per second.
    static void Present();
};
