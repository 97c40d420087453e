/*
 * Stores the favor events and the streak state in each, which is read and written by event id and
 * survives a new copy of the schedule.
 */
#include "events/directors_favor/DirectorsFavorEventDao.h"

DirectorsFavorEventDao::DirectorsFavorEventDao(DatabaseService& database)
    : ScheduleDao(database, "directors_favor_event",
                  "(id INTEGER NOT NULL PRIMARY KEY, start_time INTEGER NOT NULL,finish_time INTEGER NOT NULL,"
                  "state INTEGER NOT NULL,seen_state INTEGER NOT NULL);",
                  {}) {}

int DirectorsFavorEventDao::GetEventState(int id) {
    const Entity event = FindByPrimaryKey(id);
    return event ? event->State : DirectorsFavorEventEntity::NoState;
}

void DirectorsFavorEventDao::SetEventState(int id, int state) {
    const Entity event = FindByPrimaryKey(id);
    // An unknown id is logged and nothing is written, so no row is created here.
    if (!event)
        return LogManager::LogError(LogTag::DirectorsFavor,
                                    Format("Directors Favor event not found with id: {0} to set state {1}", id, state));
    event->State = state;
    UpdateEntity(event);
}

void DirectorsFavorEventDao::KeepPlayerColumns(const DirectorsFavorEventEntity& stored,
                                               DirectorsFavorEventEntity& received) {
    ScheduleDao::KeepPlayerColumns(stored, received);
    // A received event is built with `NoState`, so without this copy it would set the streak back
    // to -1.
    received.State = stored.State;
}
