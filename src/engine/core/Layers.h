#pragma once

#include "engine/core/Application.h"

/// Engine-internal: takes over the game's lists of sorting and touch layers at launch.
void SetLayers(const Game& game);
