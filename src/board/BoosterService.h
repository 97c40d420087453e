#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

class Cell;

/// The boosters a player uses during a level.
class BoosterService final : public GamePlayScoped<BoosterService> {
public:
    void InitializeBoosters() { NOT_BUILT_YET("in-level boosters"); }
    void ResetBoosters() {}
    bool IsBoosterSelected() const { return false; }
    void TryActivateBooster(Cell& cell) {}
    void DeselectBooster() {}
    void GiveBackUsedBoosters() {}
};
