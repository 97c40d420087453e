#pragma once

#include "events/schedule/ScheduleDao.h"

struct TrophyTournamentEventEntity final : EntityBase<int> {
    TrophyTournamentEventEntity() = default;
    TrophyTournamentEventEntity(int id, int start, int end) : StartTime(start), EndTime(end) { Id = id; }

    int StartTime = 0, EndTime = 0;
    IndicatorState SeenState = IndicatorState::Indicate;
    COLUMNS(StartTime, EndTime, SeenState);
};

/// The announced trophy tournaments.
class TrophyTournamentEventDao final : public ScheduleDao<TrophyTournamentEventEntity>,
                                       public UserDatabaseAccess<TrophyTournamentEventDao> {
public:
    explicit TrophyTournamentEventDao(DatabaseService& database)
        : ScheduleDao(database, "trophy_tournament_event",
                      "(id INTEGER NOT NULL PRIMARY KEY, start_time INTEGER NOT NULL,end_time INTEGER NOT NULL,"
                      "seen_state INTEGER NOT NULL);",
                      {.endColumn = "end_time"}) {}
};
