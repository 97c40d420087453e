#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "backend/channel/Command.h"

/// Who has won the most levels.
class LeaderboardService final : public ApplicationScoped<LeaderboardService> {
public:
    void OnMainSceneInitialize() { NOT_BUILT_YET("leaderboard"); }
    void AddGetLeaderboardCommand(CommandList& commands) {}
};
