#pragma once

#include "app/ui/effects/ParticleController.h"

/// Follows a booster that is thrown onto the board; whoever throws it turns the glow.
class DirectorsFavorTrailParticleController final : public ParticleController {
public:
    static void Describe(Description<DirectorsFavorTrailParticleController>& d);
    Ref<SceneObject> Glow;
};
