#pragma once

#include "events/schedule/EventText.h"
#include "events/schedule/ScheduleDao.h"

struct ChampionsLeagueEventData {
    static constexpr LogTag Tag = LogTag::ChampionsLeague;
    static constexpr const char* Kind = "champions league";
    struct LevelData {
        int LevelNo = 0;
        int MoveOffset = 0;
    };

    /// Skips the pairs that are short or name no level, and logs one error for them.
    explicit ChampionsLeagueEventData(const Json& json);

    int StartLevel = 0;                    // the last main level, which a player must have won to join
    std::vector<LevelData> LevelDataList;  // by stage
};

struct ChampionsLeagueEventEntity final : EntityBase<int> {
    ChampionsLeagueEventEntity() = default;
    ChampionsLeagueEventEntity(int id, int start, int finish, std::string data)
        : StartTime(start), FinishTime(finish), EventData(std::move(data)) {
        Id = id;
    }
    /// Ignores `SeenState`.
    bool operator==(const ChampionsLeagueEventEntity& other) const {
        return Id == other.Id && StartTime == other.StartTime && FinishTime == other.FinishTime &&
               EventData == other.EventData;
    }

    int StartTime = 0, FinishTime = 0;
    EventText<ChampionsLeagueEventData> EventData;
    IndicatorState SeenState = IndicatorState::Indicate;
    COLUMNS(StartTime, FinishTime, EventData, SeenState);
};

/// The announced champions leagues.
class ChampionsLeagueEventDao final
    : public ScheduleWithDataDao<ChampionsLeagueEventEntity, &ChampionsLeagueEventEntity::EventData>,
      public UserDatabaseAccess<ChampionsLeagueEventDao> {
public:
    explicit ChampionsLeagueEventDao(DatabaseService& database)
        : ScheduleWithDataDao(database, "cl_event",
                              "(id INTEGER NOT NULL PRIMARY KEY, start_time INTEGER NOT NULL,"
                              "finish_time INTEGER NOT NULL,event_data TEXT NOT NULL,seen_state INTEGER NOT NULL);",
                              {.includesStart = true}) {}
};
