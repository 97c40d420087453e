#pragma once

#include "engine/animation/Curve.h"
#include "engine/text/Text.h"

/// Bends a text along a curve that runs from its left end (0) to its right end (1).
struct TextBend {
    const Curve& curve;
    float height = 1;  // the offset for a curve value of 1, in units
    Rect bounds;       // of the unbent text

    /// Moves and turns one letter, and scales it around its foot.
    void Apply(Text::Character& character, float scale = 1) const;
};
