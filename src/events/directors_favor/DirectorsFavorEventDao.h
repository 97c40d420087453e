#pragma once

#include "events/schedule/ScheduleDao.h"

struct DirectorsFavorEventEntity final : EntityBase<int> {
    static constexpr int NoState = -1;

    DirectorsFavorEventEntity() = default;
    DirectorsFavorEventEntity(int id, int start, int finish) : StartTime(start), FinishTime(finish) { Id = id; }

    int State = NoState;  // a row of the service's reward table
    int StartTime = 0, FinishTime = 0;
    IndicatorState SeenState = IndicatorState::Indicate;
    COLUMNS(StartTime, FinishTime, State, SeenState);
};

/// The announced favors, with the player's streak in each.
class DirectorsFavorEventDao final : public ScheduleDao<DirectorsFavorEventEntity>,
                                     public UserDatabaseAccess<DirectorsFavorEventDao> {
public:
    explicit DirectorsFavorEventDao(DatabaseService& database);

    /// Returns `NoState` for an unknown event.
    int GetEventState(int id);
    void SetEventState(int id, int state);
    void SetEventAsSeen(int id) { MarkSeen(id, LogTag::DirectorsFavor); }

private:
    void KeepPlayerColumns(const DirectorsFavorEventEntity& stored, DirectorsFavorEventEntity& received) override;
};
