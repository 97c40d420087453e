#pragma once

#include <bit>
#include <cstdint>

#include "engine/render/Sorting.h"

class Material;

/// Quads that one renderer added in one call, with all that decides where and how they are drawn.
struct DrawRun {
    uint64_t place;  // see `PlaceOf`
    const Material* material;
    uint32_t firstQuad, quads;
    uint32_t depth;  // see `DepthOf`
    uint16_t texture;
    uint8_t shader;
    MaskInteraction maskInteraction;

    static uint64_t PlaceOf(int layerValue, int order) {
        return uint64_t(uint32_t(layerValue)) << 32 | (uint32_t(order) ^ 0x80000000u);
    }
    static uint32_t DepthOf(float z) {
        const uint32_t bits = std::bit_cast<uint32_t>(0.0f - z);  // the far ones first; never minus zero
        return bits & 0x80000000u ? ~bits : bits | 0x80000000u;
    }
};
