#pragma once

#include <string>
#include <vector>

#include "app/scopes/ServiceScope.h"
#include "data/inventory/InventoryType.h"

/// The rules for boosters that are placed before the first move: when they unlock, which panel offers them, and which
/// unlimited ones are active.
class PrelevelBoosterService final : public ApplicationScoped<PrelevelBoosterService> {
public:
    static constexpr int PrelevelUnlockLevel = 8;

    /// Called at every level start; unlimited boosters are selected automatically.
    void CreateSelectedBoostersInfo();
    void InitializeGameplayPreLevelBoosterPanel();
    std::string GetPrelevelPanelPath() const;
    /// A level's shop offers the counted variant only.
    std::vector<InventoryType> GetInventoryTypesToCheckForShop(InventoryType inventoryType) const;
    void OnItemIntroductionTutorialEnd();
    void OnTutorialEnd();
};
