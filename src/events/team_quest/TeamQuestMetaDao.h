#pragma once

#include "data/database/DefaultCachedDao.h"
#include "events/EventStates.h"
#include "events/team_quest/TeamQuestTypes.h"

struct TeamQuestMetaEntity final : EntityBase<int> {
    /// Restrained: the player left the team after claiming a chest of this event.
    static constexpr int StateOpen = 0, StateJoined = 1, StateClaimable = 2, StateClaimed = 3, StateRestrained = 4;

    TeamQuestMetaEntity() = default;
    TeamQuestMetaEntity(int id, int64_t teamId) : TeamId(teamId) { Id = id; }

    int64_t TeamId = 0;                                       // stored but never read
    TeamQuestQuestType QuestType = TeamQuestQuestType::None;  // the quest that the player holds
    int16_t Progress = 0, LastSeenProgress = 0;
    TeamQuestQuestState QuestState = TeamQuestQuestState::Available;
    uint8_t TeamChestClaimState = 0;  // bit n is set once chest n is claimed
    int64_t LastCompleteTime = 0;     // stored but never read
    int16_t InitialQuestCount = 0;
    SyncState QuestClaimSync = SyncState::Synced, ChestClaimSync = SyncState::Synced;
    int MetaState = StateOpen;
    COLUMNS(TeamId, QuestType, Progress, LastSeenProgress, QuestState, TeamChestClaimState, LastCompleteTime,
            InitialQuestCount, QuestClaimSync, ChestClaimSync, MetaState);
};

/// The player's record in each team quest.
class TeamQuestMetaDao final : public DefaultCachedDao<TeamQuestMetaEntity>,
                               public UserDatabaseAccess<TeamQuestMetaDao> {
public:
    explicit TeamQuestMetaDao(DatabaseService& database)
        : DefaultCachedDao(database, "team_quest_meta",
                           "(id INTEGER NOT NULL PRIMARY KEY, team_id INTEGER NOT NULL,quest_type INTEGER NOT NULL,"
                           "progress INTEGER NOT NULL,last_seen_progress INTEGER NOT NULL,quest_state INTEGER NOT NULL,"
                           "team_chest_claim_state INTEGER NOT NULL,last_complete_time INTEGER NOT NULL,"
                           "initial_quest_count INTEGER NOT NULL,quest_claim_sync INTEGER NOT NULL,"
                           "chest_claim_sync INTEGER NOT NULL,meta_state INTEGER NOT NULL)") {}

    /// These two return null if there is none.
    Entity GetLatestJoinedEntry() { return GetLatest(TeamQuestMetaEntity::StateJoined); }
    Entity GetLatestClaimableEntry() { return GetLatest(TeamQuestMetaEntity::StateClaimable); }
    /// Returns the records whose opened chests the server has not confirmed.
    std::vector<Entity> GetEntriesWithUnsyncedChests() {
        return Select("WHERE chest_claim_sync = ?", {SyncState::NeedSync});
    }

private:
    Entity GetLatest(int state) { return SelectFirst("WHERE meta_state = ? ORDER BY id DESC LIMIT 1", {state}); }
};
