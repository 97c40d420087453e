#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// Tutorials of the home scene.
class MainTutorialService final : public ApplicationScoped<MainTutorialService> {
public:
    void TryRegisterInGameBoosterTutorial() { NOT_BUILT_YET("home tutorials"); }
    void TryRegisterTaskTutorial() {}
    void TryRegisterPlayButtonTutorial() {}
    void TryRegisterSecondTaskButtonTutorial() {}
    void TryRegisterEpisodeCompleteTutorial() {}
    void TryTriggerTaskMapButtonTutorial() {}

    static bool ShouldShowTaskMapButtonTutorial() { return false; }
    static bool ShouldShowPlayButtonTutorial() { return false; }
    static bool ShouldShowSecondTaskButtonTutorial() { return false; }
};
