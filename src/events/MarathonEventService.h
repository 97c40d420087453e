#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// Rewards for cubes collected over some days.
class MarathonEventService final : public ApplicationScoped<MarathonEventService> {
public:
    void Initialize() { NOT_BUILT_YET("live event"); }
    void OnMainSceneInitialize() {}
    bool IsPlaying() const { return false; }
    void OnLevelStart() {}
    void OnLevelWon() {}
};
