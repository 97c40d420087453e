#pragma once

#include <string>
#include <vector>

#include "app/scopes/ServiceScope.h"

/// The rules of boosters that are placed before the first move: from which level they exist, which panel offers them,
/// which unlimited ones are in force.
class PrelevelBoosterService final : public ApplicationScoped<PrelevelBoosterService> {
public:
    static constexpr int PrelevelUnlockLevel = 8;

    /// Whenever a level is started: unlimited boosters go along by themselves.
    void CreateSelectedBoostersInfo();
    void InitializeGameplayPreLevelBoosterPanel();
    std::string GetPrelevelPanelPath() const;
    /// A level's shop offers the counted variant only.
    std::vector<int> GetInventoryTypesToCheckForShop(int inventoryType) const;
    void OnItemIntroductionTutorialEnd();
    void OnTutorialEnd();
};
