/*
 * Defines the two marathon tables in the user database: the announced events with their steps, and
 * the player's record in each. Both use the event's id as primary key, which is how a record is
 * found for an event. The schedule is refreshed from the received event list, while
 * MarathonEventService creates and updates the records.
 */
#pragma once

#include "events/marathon/MarathonEventData.h"
#include "events/schedule/EventText.h"
#include "events/schedule/ScheduleDao.h"

struct MarathonEventEntity final : EntityBase<int> {
    MarathonEventEntity() = default;
    MarathonEventEntity(int id, int start, int finish, std::string data)
        : StartTime(start), FinishTime(finish), EventData(std::move(data)) {
        // Id belongs to the base class, so the initializer list can't set it.
        Id = id;
    }
    // With 10 steps the positions are 0 to 9; a record at position 10 has no step left.
    int GetTotalStepCount() const { return int(EventData->Steps.size()); }

    int StartTime = 0, FinishTime = 0;
    EventText<MarathonEventData> EventData;
    // The dialog opens by itself only while this is still Indicate.
    IndicatorState SeenState = IndicatorState::Indicate;
    COLUMNS(StartTime, FinishTime, EventData, SeenState);
};

/// The announced marathons.
class MarathonEventDao final : public ScheduleWithDataDao<MarathonEventEntity, &MarathonEventEntity::EventData>,
                               public UserDatabaseAccess<MarathonEventDao> {
public:
    explicit MarathonEventDao(DatabaseService& database)
        : ScheduleWithDataDao(database, "marathon_event",
                              "(id INTEGER NOT NULL PRIMARY KEY, start_time INTEGER NOT NULL,"
                              "finish_time INTEGER NOT NULL,event_data TEXT NOT NULL,seen_state INTEGER NOT NULL);",
                              {}) {}
    void SetEventAsSeen(int id) { MarkSeen(id, LogTag::Marathon); }
};

struct MarathonMetaEntity final : EntityBase<int> {
    MarathonMetaEntity() = default;
    MarathonMetaEntity(int id, int start, int finish, int step, int progress, int multiplierTime)
        : StartTime(start), FinishTime(finish), Step(step), Progress(progress), MultiplierTime(multiplierTime) {
        Id = id;
    }

    int StartTime = 0, FinishTime = 0;  // stored but never read
    int Step = 0;                       // steps completed, which is the position of the step in progress
    // Holds only what is left after completed steps are paid for: 60 cubes against a target of 50
    // leave 10 here.
    int Progress = 0;                   // cubes towards that step
    // A moment in seconds, not a duration. That second itself still counts double.
    int MultiplierTime = 0;             // until when cubes count twice
    COLUMNS(StartTime, FinishTime, Step, Progress, MultiplierTime);
};

/// The player's record in each marathon.
class MarathonMetaDao final : public DefaultCachedDao<MarathonMetaEntity>, public UserDatabaseAccess<MarathonMetaDao> {
public:
    explicit MarathonMetaDao(DatabaseService& database)
        : DefaultCachedDao(database, "marathon_meta",
                           "(id INTEGER NOT NULL PRIMARY KEY, start_time INTEGER NOT NULL,finish_time INTEGER NOT NULL,"
                           "step INTEGER NOT NULL,progress INTEGER NOT NULL,multiplier_time INTEGER NOT NULL);") {}
};
