#pragma once

#include <optional>
#include <vector>

struct PackedRect {
    int width = 0, height = 0;
    int x = 0, y = 0;  // set by the packer
};

/// Places all rectangles inside width x height without rotating any. Returns false and sets no positions if they don't
/// fit.
bool Pack(std::vector<PackedRect>& rects, int width, int height);
