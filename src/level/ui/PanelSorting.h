#pragma once

#include "engine/core/SceneObject.h"

/// Moves whole panels between sorting layers: behind the dimmed screen and back, or above it for a lesson.
class PanelSorting {
public:
    /// Of everything drawn below, the ranges of masks included.
    static void SetLayer(SceneObject& root, int layerId, Inactive inactive);
    /// Likewise, and raises the orders.
    static void Lift(SceneObject& root, int layerId, int orderOffset);
};
