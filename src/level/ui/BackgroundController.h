/*
 * Declares a background component whose Initialize accepts a vertical overlay scale and has an
 * empty body.
 */
#pragma once

#include "app/NotBuiltYet.h"
#include "engine/core/SceneObject.h"

/// The picture behind the board.
class BackgroundController : public Component {
public:
    static void Describe(Description<BackgroundController>& d) { NOT_BUILT_YET("level backgrounds"); }
    void Initialize(float overlayVerticalScale) {}
};
