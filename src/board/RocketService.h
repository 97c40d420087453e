#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// Flies the halves of rockets.
class RocketService final : public GamePlayScoped<RocketService> {
public:
    void Update() { NOT_BUILT_YET("special items at work"); }
    void Reset() {}
    bool AnyRocketExists() const { return false; }
};
