#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

namespace Data::Level {
class LevelData;
}

/// Gives some players more or fewer moves.
class LevelMoveSegmentationService final : public ApplicationScoped<LevelMoveSegmentationService> {
public:
    void SetupLevelMoveSegmentationData() { NOT_BUILT_YET("level-move segmentation"); }
    void IncrementTryCount(int levelNo) {}
    void IncrementEgoCount(int levelNo) {}
    void TryUpdateLevelData(Data::Level::LevelData& levelData) {}
    void UpdateSegmentOnLevelWon() {}
    void UpdateLevelMoveSegmentationOnFullSync() {}
    int LatestLevelMoveOffset() const { return 0; }
};
