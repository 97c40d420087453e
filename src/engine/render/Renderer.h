#pragma once

#include <string>

/// Engine side: draws the frame. Runs in the rendering phase when a graphics context exists; without one only counts,
/// and that when it is asked for.
class Renderer {
public:
    /// With the window's context current.
    static bool Start();
    static void Stop();
    static bool IsRunning();
    /// The picture of the last frame, scaled into the window's current frame.
    static void ShowIn(int windowWidth, int windowHeight);
    /// Once a shown frame, before the next is due: makes a shader that was not needed yet, so that its first use shows
    /// no halt.
    static void UseSpareTime();
    /// The picture of the last frame as PNG, in the drawn size.
    static bool Screenshot(const std::string& path);

    /// While set, frames are not drawn and the last picture stays. For tests that need only a few pictures.
    static void SkipFrames(bool skip);

    // ---- the rendering phase ----
    static void DrawFrame();
    /// What `LastFrameCounts` tells, without drawing.
    static void Count();

private:
    static void DrawScene();
    static void Build();
    static void Gather();
    static void AddGroup(class SortingGroup& group);
    static void AddRenderer(class RendererBase& renderer);
    static void CutIntoBatches();
    static void Submit();
};
