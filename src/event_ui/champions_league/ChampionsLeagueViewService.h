#pragma once

#include "app/scopes/ServiceScope.h"

class ChampionsLeagueBackgroundController;

/// Puts the league's background in the place of the film sets while the player is in a league.
class ChampionsLeagueViewService final : public MainSceneScoped<ChampionsLeagueViewService> {
public:
    void Initialize();
    void Enable();
    void Disable();
    /// Enables the view if it is off.
    ChampionsLeagueBackgroundController& GetBackgroundController();

private:
    Ref<ChampionsLeagueBackgroundController> _backgroundController;
};
