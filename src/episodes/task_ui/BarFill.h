#pragma once

#include "engine/render/SpriteRenderer.h"

/// Sets the length of a sliced bar whose pivot is its left end. An empty bar draws nothing.
inline void SetBarWidth(SpriteRenderer& bar, float width) {
    bar.SetSize({width, bar.Size().y});
    bar.SetEnabled(width > 0);
}
