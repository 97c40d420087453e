#pragma once

#include <string>

/// Engine-internal: draws the frame in the rendering phase. Without a graphics context it only counts, on request.
class Renderer {
public:
    /// The window's context must be current.
    static bool Start();
    static void Stop();
    static bool IsRunning();
    /// Draws the last frame scaled into the window.
    static void ShowIn(int windowWidth, int windowHeight);
    /// Compiles one unused shader between two frames, so that its first use causes no stall.
    static void UseSpareTime();
    /// Saves the last frame as a PNG at its rendered size.
    static bool Screenshot(const std::string& path);

    /// While set, frames are not drawn and the last picture stays. For tests that need only a few pictures.
    static void SkipFrames(bool skip);

    // ---- the rendering phase ----
    static void DrawFrame();
    /// Computes `LastFrameCounts` without drawing.
    static void Count();
    /// How often the scene covers each pixel, on average. A turned quad at the screen's edge is estimated.
    static float Overdraw();

private:
    static void DrawScene();
    static void Build();
    static void Gather();
    static void AddGroup(class SortingGroup& group);
    static void AddRenderer(class RendererBase& renderer);
    static void CutIntoBatches();
    static void Submit();
};
