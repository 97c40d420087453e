#pragma once

#include "events/champions_league/ChampionsLeagueEventDao.h"

/// Tells which main level each round of a league plays. After the last level of the list, the rounds start over.
class ChampionsLeagueStageToLevelConverter {
public:
    using LevelData = ChampionsLeagueEventData::LevelData;

    /// Leaves out the levels above `threshold`.
    ChampionsLeagueStageToLevelConverter(const ChampionsLeagueEventData& data, int threshold);

    /// Stages count from 1. Returns zeros if no level is left.
    LevelData GetLevelData(int stage) const;

private:
    std::vector<LevelData> _levels;
};
