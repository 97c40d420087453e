/*
 * Describes a team quest event as a database row with its times, its JSON text and whether the
 * player has seen it. The row's text gives access to the parsed quests and chests.
 */
#pragma once

#include "data/rewards/RewardData.h"
#include "events/schedule/EventText.h"
#include "events/schedule/ScheduleDao.h"
#include "events/team_quest/TeamQuestTypes.h"

struct TeamQuestChestData {
    RewardList Rewards;
};

struct TeamQuestEventData {
    static constexpr LogTag Tag = LogTag::TeamQuest;
    static constexpr const char* Kind = "team quest";

    explicit TeamQuestEventData(const Json& json);
    /// Returns null if the event has no such quest.
    const TeamQuestQuestData* GetQuestModel(TeamQuestQuestType questType) const;

    std::vector<TeamQuestQuestData> TeamQuestModels;
    // A chest's index is its bit in the claim state, so the order must be kept.
    std::vector<TeamQuestChestData> TeamQuestChestModels;
};

struct TeamQuestEventEntity final : EntityBase<int> {
    TeamQuestEventEntity() = default;
    TeamQuestEventEntity(int id, int start, int finish, std::string data)
        : StartTime(start), FinishTime(finish), EventData(std::move(data)) {
        Id = id;
    }
    // Compares the text forms. The service relies on this to notice that a running event was
    // changed by the backend while its id stayed the same.
    bool operator==(const TeamQuestEventEntity& other) const { return ToString() == other.ToString(); }

    int StartTime = 0, FinishTime = 0;
    EventText<TeamQuestEventData> EventData;
    // Not a constructor argument, so a newly built event starts as unseen.
    IndicatorState SeenState = IndicatorState::Indicate;
    COLUMNS(StartTime, FinishTime, EventData, SeenState);
};

/// The announced team quests.
class TeamQuestEventDao final : public ScheduleWithDataDao<TeamQuestEventEntity, &TeamQuestEventEntity::EventData>,
                                public UserDatabaseAccess<TeamQuestEventDao> {
public:
    explicit TeamQuestEventDao(DatabaseService& database);
};
