#pragma once

#include <string>

#include "engine/util/Math.h"

/// What is drawn into: keeps the drawn size whatever the window's, and the last frame until the next is drawn.
class Picture {
public:
    void Start();
    void Stop();
    /// Makes it current and empty.
    void Begin(int width, int height, Color background);
    /// Scaled into the window, with bars where the shapes differ.
    void Show(int windowWidth, int windowHeight) const;
    bool Save(const std::string& path) const;

private:
    unsigned _framebuffer = 0, _color = 0, _stencil = 0;
    int _width = 0, _height = 0;
};

/// Where a picture of one size lies in a window of another: as large as it fits, in the middle.
struct Fitted {
    Fitted(int width, int height, int windowWidth, int windowHeight);
    float scale;
    int x, y, width, height;  // in the window's pixels
};

/// Rows from the bottom, three bytes a pixel.
bool WritePng(const std::string& path, int width, int height, const uint8_t* pixels);
