#pragma once

#include <cstdint>
#include <filesystem>
#include <vector>

#include "SpriteRules.h"

/// A drawn sprite without its transparent borders. Cached files begin with the plain part of it.
struct RasterPlace {
    float canvasX = 0, canvasY = 0, canvasWidth = 0, canvasHeight = 0;  // in file pixels
    int x = 0, y = 0, width = 0, height = 0;                            // what is left, in drawn pixels
};

struct Raster {
    RasterPlace place;
    std::vector<uint8_t> pixels;  // premultiplied RGBA
};

Raster Draw(const std::filesystem::path& assets, const SpriteSource& sprite);
