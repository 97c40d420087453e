#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// What the player owns.
class InventoryService final : public UserDataScoped<InventoryService> {
public:
    int CurrentLevel() const { NOT_BUILT_YET("inventory"); return 1; }
};
