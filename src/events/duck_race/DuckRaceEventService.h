#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "events/duck_race/DuckRaceEventDao.h"

enum class DuckRaceState;

/// A race of five players through levels won in a row.
class DuckRaceEventService final : public ApplicationScoped<DuckRaceEventService> {
public:
    Event<> OnCurrentEventChanged;

    void Initialize() { NOT_BUILT_YET("live event"); }
    void OnMainSceneInitialize() {}
    void OnUserChanged() {}
    void OnEventListReceived(const EventList<DuckRaceEventEntity>& events) {
        DuckRaceEventDao::Instance().UpdateEntities(events);
    }
    void OnLevelStart() {}
    DuckRaceState StateAtLevelStart{};
    bool IsTryActive(DuckRaceState state) const { return false; }
    /// Returns -1 without a race.
    int GetEventId() const { return -1; }
    /// Whether this level could still lose something.
    bool ShouldShowEventWarning() const { return false; }
    void UpdateLastWarningShownLevel() {}
    void OnLevelWon(int levelType, int amount) {}
    EventList<DuckRaceEventEntity> GetUpcomingDuckRaceEvents() const { return {}; }
    bool IsPlaying() const { return false; }
    int64_t RemainingTime() const { return 0; }
};
