#pragma once

#include "events/schedule/EventText.h"
#include "events/schedule/ScheduleDao.h"

struct DuckRaceData {
    static constexpr LogTag Tag = LogTag::DuckRace;
    static constexpr const char* Kind = "duck race";
    static constexpr const char* TargetsKey = "difficultyTargets";
    static constexpr bool IsOptional = true;

    explicit DuckRaceData(const Json& json);

    /// The steps that finish a race of difficulty 1, 2 and so on. Empty for a race without data.
    std::vector<int> DifficultyTargets;
};

struct DuckRaceEventEntity final : EntityBase<int> {
    /// The reverse of `IndicatorState`, as in existing saves.
    static constexpr int Indicate = 1, Seen = 0;

    DuckRaceEventEntity() = default;
    DuckRaceEventEntity(int id, int start, int end, std::string data)
        : StartTime(start), EndTime(end), Data(std::move(data)) {
        Id = id;
    }
    /// Ignores the data.
    bool operator==(const DuckRaceEventEntity& other) const {
        return Id == other.Id && StartTime == other.StartTime && EndTime == other.EndTime &&
               SeenState == other.SeenState;
    }

    int StartTime = 0, EndTime = 0;
    int SeenState = Indicate;
    EventText<DuckRaceData> Data;
    COLUMNS(StartTime, EndTime, SeenState, Data);
};

/// The announced duck races.
class DuckRaceEventDao final : public ScheduleWithDataDao<DuckRaceEventEntity, &DuckRaceEventEntity::Data>,
                               public UserDatabaseAccess<DuckRaceEventDao> {
public:
    explicit DuckRaceEventDao(DatabaseService& database);

private:
    void MigrateTable() override;
};
