#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// What hitting each kind of item is worth to a plane missile.
class PlaneMachineScoreService final : public ApplicationScoped<PlaneMachineScoreService> {
public:
    void Initialize() { NOT_BUILT_YET("targets of planes"); }
};
