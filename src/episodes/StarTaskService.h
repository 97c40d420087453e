#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// Stars, and what the player has built with them.
class StarTaskService final : public MainSceneScoped<StarTaskService> {
public:
    void Initialize() { NOT_BUILT_YET("star tasks"); }
};
