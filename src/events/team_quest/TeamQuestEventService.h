#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// Goals of a whole team.
class TeamQuestEventService final : public ApplicationScoped<TeamQuestEventService> {
public:
    void Initialize() { NOT_BUILT_YET("live event"); }
    void OnMainSceneInitialize() {}
    void OnLevelStart() {}
};
