#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

namespace Data::Level {
class LevelData;
}

/// Gives levels another number of moves while the player is in that test; does not exist otherwise.
class LevelMovesAbTestService final : public ApplicationScoped<LevelMovesAbTestService> {
public:
    void TryUpdateLevelDataWithAbTestValues(Data::Level::LevelData& levelData) {
        NOT_BUILT_YET("the A/B test of level moves");
    }
};
