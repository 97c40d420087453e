#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// Boosters for levels won in a row.
class DirectorsFavorEventService final : public ApplicationScoped<DirectorsFavorEventService> {
public:
    void Initialize() { NOT_BUILT_YET("live event"); }
    void OnMainSceneInitialize() {}
    void CleanCachedState() {}
    void OnLevelStart() {}
    void RaiseState() {}
    void RestoreState() {}
    void PlayWonDialogAnimation() {}
};
