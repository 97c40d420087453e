#pragma once

#include "app/scopes/ServiceScope.h"

/// Events of interest to the whole game.
class ApplicationActionService final : public ApplicationScoped<ApplicationActionService> {
public:
    /// Passes the level's type.
    Event<int> OnLevelWon;
    /// Raised with the server's answer, which may come after the home scene has closed.
    Event<> OnHelpedToTeamMember;
};
