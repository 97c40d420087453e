#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// Sparks that carry points from special items to the plane progress bar.
class PlaneMachineProgressParticleService final : public GamePlayScoped<PlaneMachineProgressParticleService> {
public:
    void Update() { NOT_BUILT_YET("plane machines"); }
    void Reset() {}
    bool IsPmGeneratorActive() const { return false; }
};
