#pragma once

#include "analytics/UserFlow.h"
#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// Knows when a rescue level comes in place of the next main level.
class RescueApplicationService final : public ApplicationScoped<RescueApplicationService> {
public:
    bool ShouldPlayRescueLevel() const {
        NOT_BUILT_YET("rescue levels");
        return false;
    }
    void SetSelectedCurrentLevel() {}
    void ShowInfoDialog(UserFlowAction action) {}
};
