#include "events/champions_league/ChampionsLeagueEventDao.h"

#include "board/loading/LevelDataService.h"

ChampionsLeagueEventData::ChampionsLeagueEventData(const Json& json) : StartLevel(int(json["start_level"].Integer())) {
    // An event for a newer version of the game names levels that this one lacks, but can't be joined from it.
    const int lastLevel = std::max(StartLevel, LevelDataService::LastLevel);
    Json skipped = Json::List();
    for (const Json& pair : json["level_data"].Items()) {
        const int64_t levelNo = pair[0].Integer();
        if (pair.Items().size() >= 2 && levelNo >= 1 && levelNo <= lastLevel)
            LevelDataList.push_back({int(levelNo), int(pair[1].Integer())});
        else
            skipped.Add(pair);
    }
    if (skipped.Size() > 0) LogManager::LogError(Tag, "Skipped unusable Champions League levels: " + skipped.Dump());
}
