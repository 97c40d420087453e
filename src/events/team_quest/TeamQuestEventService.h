#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "events/team_quest/TeamQuestEventDao.h"
#include "events/team_quest/TeamQuestTypes.h"

/// Goals of a whole team.
class TeamQuestEventService final : public ApplicationScoped<TeamQuestEventService> {
public:
    Event<> OnCurrentEventChanged, OnEventStateChanged;

    void Initialize() { NOT_BUILT_YET("live event"); }
    void OnMainSceneInitialize() {}
    void OnUserChanged() {}
    void OnEventListReceived(const EventList<TeamQuestEventEntity>& events) {
        TeamQuestEventDao::Instance().UpdateEntities(events);
    }
    void OnLevelStart() {}
    void TryCloseActiveInfoDialog() { NOT_BUILT_YET("closing the info dialog when the player leaves the team"); }
    bool HasClaimedAnyChest() const {
        NOT_BUILT_YET("the team's chests");
        return false;
    }
    std::shared_ptr<TeamQuestEventEntity> GetUpcomingEntry() const { return nullptr; }
    int64_t RemainingTime() const { return 0; }
    /// The quests of the active event, in its order.
    std::vector<TeamQuestQuestData> TeamQuestModels() const { return {}; }
    /// The team's slots for one kind of quest.
    std::vector<TeamQuestQuestModel> Quests(TeamQuestQuestType type) const { return {}; }
};
