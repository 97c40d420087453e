#pragma once

#include <utility>

enum class ChampionsLeagueServiceState;

/// Where the champions league starts, for one player at one moment. Normally that is after the last main level; during
/// the migration, test groups count in segments of 200 levels.
struct LeagueSegments {
    static constexpr int SegmentThreshold = 200;

    /// 201, 401, 601...
    static bool IsSegmentStart(int level) { return level > SegmentThreshold && level % SegmentThreshold == 1; }

    int JoinLevel() const;
    bool CanJoinSegmentAt(int level) const { return IsSegmentStart(level) && lastEnterLevel < level; }
    int SegmentStartLevel() const;
    int IncludedLastLevel() const;
    std::pair<int, int> ShownProgress(int level, int progress) const;
    int LeaderboardSegmentLevel() const;

    int group = 0;  // the control group's outside the migration
    int currentLevel = 0;
    int lastEnterLevel = 0;
    ChampionsLeagueServiceState state{};
    int eventStartLevel = 0;
    bool hasActiveEvent = false;
};
