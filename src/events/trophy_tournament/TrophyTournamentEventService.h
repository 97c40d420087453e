#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "backend/channel/Command.h"
#include "events/UpcomingEvent.h"

/// Most levels won among some players.
class TrophyTournamentEventService final : public ApplicationScoped<TrophyTournamentEventService> {
public:
    Event<> OnCurrentEventChanged;

    void Initialize() { NOT_BUILT_YET("live event"); }
    void OnMainSceneInitialize() {}
    void OnLevelStart() {}
    /// Whether this level could still lose something.
    bool ShouldShowEventWarning() const { return false; }
    int TryCount() const { return 0; }  // of the current tournament
    void TryRaiseProgress() {}
    void TryPlayInLevelAwardIndicator() {}
    void TryAddSetProgressCommand(CommandList& commands) {}
    std::vector<std::shared_ptr<UpcomingEvent>> GetUpcomingTrophyTournament() const { return {}; }
    bool IsJoined() const { return false; }
    int64_t RemainingTime() const { return 0; }
};
