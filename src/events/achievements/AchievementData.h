#pragma once

#include <cstdint>
#include <vector>

#include "engine/util/Json.h"

// What the processors keep in the `Data` column. The JSON goes to the server and comes back, so the keys and their
// order are part of the protocol. A missing key reads as zero or empty.

struct AchievementDataChampionsLeague {
    void Read(const Json& json);
    Json Write() const;

    // One entry for each time it was earned.
    std::vector<int64_t> EarnedDateList;
    std::vector<int64_t> EarnedEventIdList;  // group ids
};

struct AchievementDataChampionsLeagueCollect : AchievementDataChampionsLeague {
    void Read(const Json& json);
    Json Write() const;

    int Collect = 0;
    int64_t ActiveGroupId = 0;  // where `Collect` was gathered
};

struct AchievementDataChampionsLeagueRanking : AchievementDataChampionsLeague {
    void Read(const Json& json);
    Json Write() const;

    std::vector<int64_t> Rankings;
};

struct AchievementDataChampionsLeagueRoundWin : AchievementDataChampionsLeague {
    void Read(const Json& json);
    Json Write() const;

    int RoundWins = 0;  // the stage when it was last earned
};

struct AchievementDataChampionsLeagueTimeBased : AchievementDataChampionsLeague {
    void Read(const Json& json);
    Json Write() const;

    std::vector<int64_t> JoinedEvents;  // group ids
    int64_t StartTime = 0;              // of the last join
};
