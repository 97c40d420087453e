/*
 * Lets animation clips start and stop the particle system set in Particle, which must be assigned.
 */
#include "level/ui/ParticleAnimatorCallback.h"

#include "engine/particles/ParticleSystem.h"

REGISTER_COMPONENT(ParticleAnimatorCallback);

void ParticleAnimatorCallback::Describe(Description<ParticleAnimatorCallback>& d) {
    FIELD(Particle);
    METHOD(Play);
    METHOD(Stop);
}

void ParticleAnimatorCallback::Play() { Particle->Play(); }
void ParticleAnimatorCallback::Stop(int clear) {
    // Only 1 clears; 0 or 2 just stops emission.
    Particle->Stop(clear == 1 ? StopMode::StopAndClear : StopMode::StopEmitting);
}
