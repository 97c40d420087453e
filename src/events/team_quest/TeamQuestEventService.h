#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "events/UpcomingEvent.h"
#include "events/team_quest/TeamQuestTypes.h"

/// Goals of a whole team.
class TeamQuestEventService final : public ApplicationScoped<TeamQuestEventService> {
public:
    Event<> OnCurrentEventChanged, OnEventStateChanged;

    void Initialize() { NOT_BUILT_YET("live event"); }
    void OnMainSceneInitialize() {}
    void OnLevelStart() {}
    std::shared_ptr<UpcomingEvent> GetUpcomingEntry() const { return nullptr; }
    int64_t RemainingTime() const { return 0; }
    /// The quests of the active event, in its order.
    std::vector<TeamQuestQuestData> TeamQuestModels() const { return {}; }
    /// The team's slots for one kind of quest.
    std::vector<TeamQuestQuestModel> Quests(TeamQuestQuestType type) const { return {}; }
};
