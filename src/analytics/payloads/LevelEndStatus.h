#pragma once

#include <string>

class Json;

/// The payload of "LevelEnd": these fields, the attempt's `LevelStatistics`, and what the level's strategy adds.
struct LevelEndStatus {
    int pmProgressAtLevelEnd = 0;
    int score = 0;
    std::string where;        // the name of the start reason
    std::string levelStatus;  // the name of the end reason
    int winState = 0;

    Json Serialize() const;
};
