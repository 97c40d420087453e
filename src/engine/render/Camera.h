#pragma once

#include "engine/core/SceneObject.h"
#include "engine/util/Math.h"

/// The drawn picture, always portrait. It keeps its size while a scene is shown: a window that is resized meanwhile
/// scales it, with bars.
class Screen {
public:
    static int Width() { return _width; }
    static int Height() { return _height; }
    /// In pixels from the lower left corner; the whole screen unless the device has notches.
    static Rect SafeArea();
    static void SetSafeArea(Rect pixels) { _safeArea = pixels; }
    /// Before the first frame, or in tests.
    static void SetSize(int width, int height) {
        _width = width;
        _height = height;
    }
    /// Sets the largest size that fits into the window. The layouts are made for all shapes from a tablet held upright
    /// to the tallest phones; a window beyond these shows the picture between bars.
    static void FitTo(int windowWidth, int windowHeight) {
        const int tabletWidth = windowHeight * 3 / 4, tallestHeight = windowWidth * 18 / 7;
        SetSize(std::min(windowWidth, tabletWidth), std::min(windowHeight, tallestHeight));
    }
    /// Follows a window that was resized, such as that of a phone that was folded. A wide one, as on a desktop, leaves
    /// the picture as it is. Call it between two scenes, which are laid out when they open.
    static void FitToWindow();

private:
    static inline int _width = 1080, _height = 1920;
    static inline Rect _safeArea;
};

/// Orthographic. Anything can hang under its object.
class Camera : public Component {
public:
    static void Describe(Description<Camera>& d);
    static Camera* Main();

    /// Half the visible height in units.
    float OrthographicSize() const { return _orthographicSize; }
    void SetOrthographicSize(float size) { _orthographicSize = size; }
    float Aspect() const { return float(Screen::Width()) / float(Screen::Height()); }
    Vec2 ScreenToWorld(Vec2 pixels) const;
    Vec2 WorldToScreen(Vec2 world) const;
    Rect VisibleArea() const;
    void SetBackground(Color color) { _background = color; }
    Color Background() const { return _background; }

    void OnCreate() override;
    void OnDestroy() override;

private:
    float _orthographicSize = 5;
    Color _background{0.1f, 0.07f, 0.25f};
};

/// The next rendered picture is kept and shown each frame until `FreezeFrame(false)`. Set it, wait one frame, then tear
/// the scene down.
void FreezeFrame(bool freeze);
bool IsFrameFrozen();
/// Unloads the textures that aren't drawn in the next half second; they reload on demand. Call after a scene change.
void ForgetUnseenPictures();

/// Counts of the last frame, for benchmarks and tests.
struct RenderCounts {
    int renderers = 0, quads = 0, drawCalls = 0;
    double cpuMilliseconds = 0;
};
const RenderCounts& LastFrameCounts();
