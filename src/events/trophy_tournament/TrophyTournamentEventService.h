#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "backend/channel/Command.h"
#include "events/trophy_tournament/TrophyTournamentEventDao.h"

/// Most levels won among some players.
class TrophyTournamentEventService final : public ApplicationScoped<TrophyTournamentEventService> {
public:
    Event<> OnCurrentEventChanged;

    void Initialize() { NOT_BUILT_YET("live event"); }
    void OnMainSceneInitialize() {}
    void OnUserChanged() {}
    void OnEventListReceived(const EventList<TrophyTournamentEventEntity>& events) {
        TrophyTournamentEventDao::Instance().UpdateEntities(events);
    }
    void OnLevelStart() {}
    /// Whether this level could still lose something.
    bool ShouldShowEventWarning() const { return false; }
    int TryCount() const { return 0; }  // of the current tournament
    void TryRaiseProgress() {}
    void TryPlayInLevelAwardIndicator() {}
    void TryAddSetProgressCommand(CommandList& commands) {}
    EventList<TrophyTournamentEventEntity> GetUpcomingTrophyTournament() const { return {}; }
    bool IsJoined() const { return false; }
    int64_t RemainingTime() const { return 0; }
};
