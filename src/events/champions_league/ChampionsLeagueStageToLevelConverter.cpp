/*
 * Maps an endless run of stages onto a finite list of levels by wrapping the index.
 */
#include "events/champions_league/ChampionsLeagueStageToLevelConverter.h"

using Converter = ChampionsLeagueStageToLevelConverter;

Converter::ChampionsLeagueStageToLevelConverter(const ChampionsLeagueEventData& data, int threshold)
    : _levels(data.LevelDataList) {
    std::erase_if(_levels, [threshold](const LevelData& level) { return level.LevelNo > threshold; });
}

Converter::LevelData Converter::GetLevelData(int stage) const {
    if (stage < 1) {
        LogManager::LogWarning(LogTag::ChampionsLeague, Format("Tried to get level index of stage {0}!", stage));
        stage = 1;
    }
    // With 3 levels left, stage 3 gives index 2 and stage 4 wraps to index 0.
    return _levels.empty() ? LevelData() : _levels[size_t(stage - 1) % _levels.size()];
}
