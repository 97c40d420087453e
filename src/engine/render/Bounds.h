/*
 * Boxes a rotated, scaled or skewed rectangle without visiting its corners: absolute matrix terms
 * give the half extents around the transformed center.
 */
#pragma once

#include <cmath>

#include "engine/util/Math.h"

/// Returns the axis-aligned bounds of a transformed rectangle.
inline Rect BoundsInWorld(const Affine& world, const Rect& local) {
    const Vec2 center = world.Apply(local.Center()), half = local.Size() * 0.5f;
    const Vec2 reach(std::abs(world.a * half.x) + std::abs(world.c * half.y),
                     std::abs(world.b * half.x) + std::abs(world.d * half.y));
    return {center - reach, center + reach};
}
