/*
 * Starts or stops a list of particle systems together, according to one integer.
 */
#include "items/effects/ParticleTriggerActivation.h"

REGISTER_COMPONENT(ParticleTriggerActivation);

void ParticleTriggerActivation::Describe(Description<ParticleTriggerActivation>& d) {
    d.Field("particles", &ParticleTriggerActivation::_particles);
    // Registers the method by name, which is what makes it reachable from a clip, so renaming it
    // affects the clips.
    METHOD(Play);
}

void ParticleTriggerActivation::Play(int value) {
    for (const Ref<ParticleSystem>& particles : _particles) {
        if (value == 1)
            particles->Play();
        else
            particles->Stop();
    }
}
