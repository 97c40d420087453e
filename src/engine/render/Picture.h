#pragma once

#include <string>

#include "engine/util/Math.h"

/// The offscreen render target. Its size isn't the window's, and it keeps the last frame until the next.
class Picture {
public:
    void Start();
    void Stop();
    /// Binds and clears the target.
    void Begin(int width, int height, Color background);
    /// Call it when the frame is drawn, so that a phone's chip need not write the stencil to memory.
    void End();
    /// Draws it scaled and letterboxed into the window.
    void Show(int windowWidth, int windowHeight) const;
    bool Save(const std::string& path) const;

private:
    unsigned _framebuffer = 0, _color = 0, _stencil = 0;
    int _width = 0, _height = 0;
};

/// The rectangle of a picture that is centred in a window and scaled to fit.
struct Fitted {
    Fitted(int width, int height, int windowWidth, int windowHeight);
    float scale;
    int x, y, width, height;  // in the window's pixels
};

/// Rows from the bottom, three bytes a pixel.
bool WritePng(const std::string& path, int width, int height, const uint8_t* pixels);
