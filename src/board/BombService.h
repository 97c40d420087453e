#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// Bombs that were set off, until their blast is over.
class BombService final : public GamePlayScoped<BombService> {
public:
    void Update() { NOT_BUILT_YET("special items at work"); }
    void Reset() {}
};
