#pragma once

#include "app/scopes/ServiceScope.h"
#include "engine/core/Event.h"

struct StarActionData;

/// What the player does in the home scene, for whoever counts it.
class MainSceneActionService final : public MainSceneScoped<MainSceneActionService> {
public:
    Event<const StarActionData&> OnTaskClaimed;
    Event<int> OnDuckRaceClaimed;  // the player's rank
};
