#pragma once

#include <string>

/// Engine side: the system's window with its graphics context. The drawn picture keeps its size; the window shows it
/// scaled, with bars.
class Window {
public:
    /// `offscreen` draws without a display. A size of 0 fits a portrait phone screen to the display.
    static bool Open(const std::string& title, int width, int height, bool offscreen);
    static void Close();
    static bool IsOpen();
    /// Hands the system's events to the input system; false when the window was closed. Waits while minimised.
    static bool PollEvents();
    /// Shows what was drawn; waits for the display's next frame, 60 a second and never more.
    static void Present();
};
