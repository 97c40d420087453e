#pragma once

#include "app/UserFlow.h"
#include "app/scopes/ServiceScope.h"

/// Knows when a rescue level comes before the next main level, and starts it. Each is offered once, whether it is then
/// won, lost or skipped.
class RescueApplicationService final : public ApplicationScoped<RescueApplicationService> {
public:
    bool ShouldPlayRescueLevel() const;
    /// Returns -1 if the player's current main level has no rescue level.
    int FindMappedLevelToCurrentLevel() const;

    /// Returns a `RescueLevelTheme`. Reads the level's file.
    int GetRescueLevelTheme() const { return GetRescueLevelTheme(FindMappedLevelToCurrentLevel()); }
    int GetRescueLevelTheme(int levelNo) const;

    void ShowInfoDialog(UserFlowAction action);

    // These return false if the level can't be played. Nothing has changed then, and the offer stands.
    bool PlayCurrentLevel();
    bool PlayRescueLevel(int rescueLevel);
    bool SetSelectedCurrentLevel();

private:
    /// Like `FindMappedLevelToCurrentLevel`, but reports a missing level.
    int RequireMappedLevel() const;
};
