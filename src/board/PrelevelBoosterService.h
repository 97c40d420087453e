#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// Boosters that are chosen before a level and placed on its board.
class PrelevelBoosterService final : public ApplicationScoped<PrelevelBoosterService> {
public:
    void InitializeGameplayPreLevelBoosterPanel() { NOT_BUILT_YET("pre-level boosters"); }
    void GiveBackPlacedPrelevelBoosters() {}
};
