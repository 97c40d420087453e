/*
 * Computes the league's start, end and visible progress from the fields that the caller filled in
 * and the number of the last level. Nothing here changes state, so the answers are as current as
 * those fields.
 */
#include "analytics/ab_tests/variants/LeagueSegments.h"

#include "analytics/ab_tests/variants/AbTestGroup.h"
#include "board/loading/LevelDataService.h"
#include "events/champions_league/ChampionsLeagueEventService.h"

using State = ChampionsLeagueServiceState;

int LeagueSegments::JoinLevel() const { return std::max(eventStartLevel, LevelDataService::LastLevel) + 1; }

int LeagueSegments::SegmentStartLevel() const {
    if (state == State::Playing || state == State::WaitingForClaim) return lastEnterLevel;
    // Subtracting 1 first keeps level 400 in the block that starts at 201, while 401 opens the
    // next. At level 450 the result is 401 when waiting to join, and 601 in the remaining states.
    const int blockStart = (currentLevel - 1) / SegmentThreshold * SegmentThreshold + 1;
    return state == State::WaitingForJoin ? blockStart : blockStart + SegmentThreshold;
}

int LeagueSegments::IncludedLastLevel() const {
    if (group == AbTestGroup::Control) return JoinLevel() - 1;
    if (hasActiveEvent || CanJoinSegmentAt(currentLevel)) return currentLevel;
    // Rounds up to the end of the block: 450 gives 600, and 400 stays 400.
    return (currentLevel + SegmentThreshold - 1) / SegmentThreshold * SegmentThreshold;
}

std::pair<int, int> LeagueSegments::ShownProgress(int level, int progress) const {
    if (group == AbTestGroup::TestOne) {
        const int start = SegmentStartLevel();
        // With a start of 401, level 450 with 30 trophies is shown as 401 with 30, and level 399
        // as 399 with -1.
        return level >= start ? std::pair(start, progress) : std::pair(level, -1);
    }
    const bool isHidden = group == AbTestGroup::Control && progress >= 0 && level < JoinLevel();
    return {level, isHidden ? -1 : progress};
}

int LeagueSegments::LeaderboardSegmentLevel() const {
    const int level = SegmentStartLevel() - 1;
    return group == AbTestGroup::TestOne && level < LevelDataService::LastLevel ? level : -1;
}
