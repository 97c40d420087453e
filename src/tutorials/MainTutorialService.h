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
};
