#pragma once

#include "analytics/ab_tests/variants/LeagueSegments.h"
#include "app/scopes/ServiceScope.h"

/// Holds the player's group in the test of the champions league, and answers at which levels the league opens. The
/// group matters only during the migration: for a player who had joined a league before the update that moved it behind
/// the last level, until they pass that level.
class ChampionsLeagueAbTestService final : public ApplicationScoped<ChampionsLeagueAbTestService> {
public:
    /// Takes the name of the group.
    void Initialize(const std::string& abData);
    void Destroy() override { _onEventStateChanged.End(); }

    /// 0 is the control group.
    int AbVariant() const { return _variantIndex; }
    int MigrationCorrectedVariantIndex() const { return _isMigrationActive ? _variantIndex : 0; }

    /// Whether the player stands exactly at the level where the current league is joined.
    bool CheckChampionsLeagueJoinConditions() const;
    bool DoesLevelEligibleForCl() const;
    bool DoesLevelEligibleForJoinToTestSegment(int level) const { return Segments().CanJoinSegmentAt(level); }
    static bool DoesLevelMatchWithTestSegmentEnterLevelRules(int level) {
        return LeagueSegments::IsSegmentStart(level);
    }
    int GetClSegmentStartLevelForTestGroupOne() const { return Segments().SegmentStartLevel(); }
    /// The last main level before the player's next league.
    int GetClIncludedLastLevel() const { return Segments().IncludedLastLevel(); }
    /// Returns another player's level and trophies as they are shown and ranked; -1 hides the trophies.
    std::pair<int, int> GetTeamMemberEntryProgressInfo(int level, int progress) const {
        return Segments().ShownProgress(level, progress);
    }
    /// For the leaderboard request; -1 without a segment.
    int GetLeaderboardSegmentLevel() const { return Segments().LeaderboardSegmentLevel(); }
    /// Reads the database; take it once for a whole list.
    LeagueSegments Segments() const;

private:
    void UpdateMigrationStatus();
    void LogMigration(const char* prefix) const;

    int _variantIndex = 0;
    bool _isMigrationActive = false;
    Subscription _onEventStateChanged;
};
