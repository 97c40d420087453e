/*
 * Starts particle systems by their place in a list, one system or one whole group for each index,
 * so that an animation clip can choose among them.
 */
#include "episodes/framework/ParticleTriggerController.h"

#include "engine/particles/ParticleSystem.h"

REGISTER_COMPONENT(ParticleTriggerController);
REGISTER_COMPONENT(ParticleGroupTriggerController);

void ParticleTriggerController::Describe(Description<ParticleTriggerController>& d) {
    FIELD(_particles);
    METHOD(PlayParticle);
}

// The access is checked: an index outside the list throws instead of reading past its end.
void ParticleTriggerController::PlayParticle(int index) { _particles.at(size_t(index))->Play(); }

void ParticleGroupTriggerController::ParticleHolder::Describe(Description<ParticleHolder>& d) { FIELD(ParticleSystem); }

void ParticleGroupTriggerController::Describe(Description<ParticleGroupTriggerController>& d) {
    FIELD(_particles);
    METHOD(PlayParticle);
}

void ParticleGroupTriggerController::PlayParticle(int index) {
    for (const Ref<ParticleSystem>& particles : _particles.at(size_t(index)).ParticleSystem) particles->Play();
}
