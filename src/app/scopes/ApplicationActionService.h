#pragma once

#include "app/scopes/ServiceScope.h"

/// Announces what the whole game may want to know.
class ApplicationActionService final : public ApplicationScoped<ApplicationActionService> {
public:
    /// With the level's type.
    Event<int> OnLevelWon;
};
