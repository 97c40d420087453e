#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// Counts what achievements ask for.
class AchievementService final : public ApplicationScoped<AchievementService> {
public:
    void Initialize() { NOT_BUILT_YET("achievements"); }
};
