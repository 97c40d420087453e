#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

class Cell;

/// Brings special items onto the board that the player has chosen, bought or been given.
class SpecialItemBoosterService final : public LevelSessionScoped<SpecialItemBoosterService> {
public:
    /// Inventory types; placed when the session starts.
    void SetSelectedPrelevelBoosters(std::vector<int> selectedPrelevelBoosters) { NOT_BUILT_YET("boosters chosen before a level"); }
    /// Item types that come with bought moves, onto free cells.
    void PopulateEgoBoosters(const std::vector<int>& itemTypes) {}
    /// The orientation in which a rocket on that cell meets more goals.
    int DetermineRocketBoosterDirection(const Cell& cell) const { return 0; }
};
