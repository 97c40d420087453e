#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "events/marathon/MarathonDaos.h"

/// Rewards for cubes collected over some days.
class MarathonEventService final : public ApplicationScoped<MarathonEventService> {
public:
    void Initialize() { NOT_BUILT_YET("live event"); }
    void OnMainSceneInitialize() {}
    void OnUserChanged() {}
    void OnEventListReceived(const EventList<MarathonEventEntity>& events) {
        MarathonEventDao::Instance().UpdateEntities(events);
    }
    bool IsPlaying() const { return false; }
    void OnLevelStart() {}
    /// Whether this level could still lose something.
    bool ShouldShowEventWarning() const { return false; }
    bool AreThereEnoughProgressForNextStep() const { return false; }
    /// Seconds for which cubes still count double; 0 or less if they don't.
    int ScoreMultiplierRemainingTime() const { return 0; }
    int LevelScore() const { return 0; }
    void AddScoreMultiplierTime(int minutes) {}
    void OnLevelWon() {}
    EventList<MarathonEventEntity> GetUpcomingMarathonEvents() const { return {}; }
};
