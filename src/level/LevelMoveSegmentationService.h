#pragma once

#include "app/scopes/ServiceScope.h"

namespace Data::Level {
class LevelData;
}

NAMED_ENUM(LevelMoveSegmentType, NotAssigned, Easy, Medium, Hard);

/// Gives main levels more or fewer moves, depending on how the player has been doing. The offsets, and the rules that
/// move a player between the segments, come from the server.
class LevelMoveSegmentationService final : public ApplicationScoped<LevelMoveSegmentationService> {
public:
    static constexpr int SevenDaysInSeconds = 604800;

    /// Asks the server for newer lists, and makes it easy for a player who hasn't won for a week.
    void SetupLevelMoveSegmentationData();
    void UpdateLevelMoveSegmentationOnFullSync() { SetupLevelMoveSegmentationData(); }
    void EnableLevelMoveSegmentation(bool enable);

    /// A player without a segment is put into `Medium`.
    LevelMoveSegmentType LevelMoveSegment();
    void SetLevelMoveSegment(LevelMoveSegmentType segment);

    int GetTryCount(int levelNo);
    void IncrementTryCount(int levelNo);
    void IncrementEgoCount(int levelNo);

    /// Adds the segment's offset to the level's moves; at least one move remains.
    void UpdateLevelData(Data::Level::LevelData& levelData);
    /// The offset of the main level that was built last.
    int LatestLevelMoveOffset() const { return _latestLevelMoveOffset; }
    void UpdateSegmentOnLevelWon();

private:
    /// Reported as numbers.
    enum class Reason { Recency, EgoThresholdExceeded, TryLessThanP25, TryBetweenP25AndP75, TryMoreThanP75 };

    void UpdateSegmentOnGameStart();
    void MoveTo(LevelMoveSegmentType segment, Reason reason);

    bool _isEnabled = true;
    int _latestLevelMoveOffset = 0;
};
