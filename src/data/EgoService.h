#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// Offers moves when they have run out.
class EgoService final : public LevelSessionScoped<EgoService> {
public:
    void ShowEgoDialog() { NOT_BUILT_YET("extra-moves offer"); }
};
