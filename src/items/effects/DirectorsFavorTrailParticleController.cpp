/*
 * Adds one described field, a public glow object, to the common particle controller.
 */
#include "items/effects/DirectorsFavorTrailParticleController.h"

REGISTER_COMPONENT(DirectorsFavorTrailParticleController);

void DirectorsFavorTrailParticleController::Describe(Description<DirectorsFavorTrailParticleController>& d) {
    d.Base<ParticleController>();
    FIELD(Glow);
}
