#pragma once

#include "app/NotBuiltYet.h"
#include "app/levels/MatchType.h"
#include "app/scopes/ServiceScope.h"
#include "app/ui/effects/ParticleController.h"
#include "engine/assets/Template.h"

/// The reflex party in a level: which colour to tap now, and the time left for it.
class LevelReflexPartyService final : public LevelSessionScoped<LevelReflexPartyService> {
public:
    MatchType TargetMatchType = MatchType::None;
    /// Played on cubes of that colour.
    Template<ParticleController> SuccessParticle;

    LevelReflexPartyService() { NOT_BUILT_YET("the reflex party's rules and its effects"); }
};
