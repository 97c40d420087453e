#pragma once

#include <string>

/// Engine side: draws the frame. Runs in the rendering phase when a graphics context exists; without one only counts.
class Renderer {
public:
    /// With the window's context current.
    static bool Start();
    static void Stop();
    static bool IsRunning();
    /// The picture of the last frame as PNG, in the drawn size.
    static bool Screenshot(const std::string& path);
};
