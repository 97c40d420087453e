#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// Chooses the targets of plane missiles and launches them.
class PlaneMachineService final : public GamePlayScoped<PlaneMachineService> {
public:
    void Update() { NOT_BUILT_YET("plane machines"); }
    void Reset() {}
    void StopLoopSounds() {}
};
