#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// A race of five players through levels won in a row.
class DuckRaceEventService final : public ApplicationScoped<DuckRaceEventService> {
public:
    void Initialize() { NOT_BUILT_YET("live event"); }
    void OnMainSceneInitialize() {}
    void OnLevelStart() {}
    /// Whether this level could still lose something.
    bool ShouldShowEventWarning() const { return false; }
    void UpdateLastWarningShownLevel() {}
    void OnLevelWon(int levelType, int amount) {}
};
