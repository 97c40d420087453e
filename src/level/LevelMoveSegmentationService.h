#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

namespace Data::Level {
class LevelData;
}

NAMED_ENUM(LevelMoveSegmentType, NotAssigned, Easy, Medium, Hard);

/// Gives some players more or fewer moves.
class LevelMoveSegmentationService final : public ApplicationScoped<LevelMoveSegmentationService> {
public:
    void SetupLevelMoveSegmentationData() { NOT_BUILT_YET("level-move segmentation"); }
    /// A player without a segment is put into `Medium`.
    LevelMoveSegmentType LevelMoveSegment();
    void SetLevelMoveSegment(LevelMoveSegmentType segment);
    void IncrementTryCount(int levelNo) {}
    void IncrementEgoCount(int levelNo) {}
    void TryUpdateLevelData(Data::Level::LevelData& levelData) {}
    void UpdateSegmentOnLevelWon() {}
    void UpdateLevelMoveSegmentationOnFullSync() {}
    int LatestLevelMoveOffset() const { return 0; }
};
