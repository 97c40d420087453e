#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "events/directors_favor/DirectorsFavorEventDao.h"

/// Boosters for levels won in a row.
class DirectorsFavorEventService final : public ApplicationScoped<DirectorsFavorEventService> {
public:
    void Initialize() { NOT_BUILT_YET("live event"); }
    void OnMainSceneInitialize() {}
    void OnUserChanged() {}
    void OnInfoSuccess(const EventList<DirectorsFavorEventEntity>& events) {
        DirectorsFavorEventDao::Instance().UpdateEntities(events);
    }
    void CleanCachedState() {}
    void OnLevelStart() {}
    void RaiseState() {}
    void RestoreState() {}
    /// 0 to 2: what the level was started with. Below 0 without the event.
    int CachedStateBeforeLevelStart() const { return -1; }
    /// Item types of the special items that the level starts with.
    std::vector<int> GetRewards() const { return {}; }
    /// Whether this level could still lose something.
    bool ShouldShowEventWarning() const { return false; }
    bool IsEventAvailable() const { return false; }
    void PlayWonDialogAnimation() {}
    EventList<DirectorsFavorEventEntity> GetUpcomingDirectorsFavorEvents() const { return {}; }
};
