#pragma once

#include <optional>
#include <vector>

struct PackedRect {
    int width = 0, height = 0;
    int x = 0, y = 0;  // set by the packer
};

/// Places all rectangles inside width x height without turning any. False, with places unset, if they do not fit.
bool Pack(std::vector<PackedRect>& rects, int width, int height);
