#pragma once

#include "app/NotBuiltYet.h"
#include "engine/core/SceneObject.h"

/// Fills as special items go off; when full, a plane machine flies onto the board.
class PlaneProgressBarController : public Component {
public:
    static void Describe(Description<PlaneProgressBarController>& d) { NOT_BUILT_YET("plane progress bar"); }
};
