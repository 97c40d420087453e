#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// Magnets that pull, until they are done.
class MagnetService final : public GamePlayScoped<MagnetService> {
public:
    void Update() { NOT_BUILT_YET("special items at work"); }
    void Reset() {}
    void StopLoopSounds() {}
};
