#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

enum class LifeState { Filling, Full, Unlimited, None };

/// Lives and their refill.
class LifeService final : public ApplicationScoped<LifeService> {
public:
    LifeState State() const { NOT_BUILT_YET("lives"); return LifeState::Full; }
    void AddLife() {}
};
