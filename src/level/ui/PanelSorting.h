#pragma once

#include "engine/core/SceneObject.h"

/// Moves whole panels between sorting layers: behind the dimmed screen and back, or above it for a tutorial.
class PanelSorting {
public:
    /// Applies to everything drawn under `root`, including mask ranges.
    static void SetLayer(SceneObject& root, int layerId, Inactive inactive);
    /// Like `SetLayer`, and also raises the orders.
    static void Lift(SceneObject& root, int layerId, int orderOffset);
};
