#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "backend/channel/Command.h"

/// The player's achievements as the backend knows them.
class AchievementDataService final : public ApplicationScoped<AchievementDataService> {
public:
    void Initialize() { NOT_BUILT_YET("achievements"); }
    void UpdateAchievementsFromBackend() {}
    void TrySyncAchievements(CommandList& commands) {}
};
