#pragma once

#include "engine/core/Routine.h"

/// Brings the champions league up to date after a full sync. Each routine waits at most five seconds for the backend.
class LeagueRefresh {
public:
    /// Runs behind the loading screen, so that a restored player finds their league when the home scene opens.
    static Routine RefreshChampionsLeagueState();
    /// Takes the backend's progress, if the out-of-sync answer asked for that.
    static Routine ForceUpdateChampionsLeagueProgress();
};
