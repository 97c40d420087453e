#include "level/ui/ParticleAnimatorCallback.h"

#include "engine/particles/ParticleSystem.h"

REGISTER_COMPONENT(ParticleAnimatorCallback);

void ParticleAnimatorCallback::Describe(Description<ParticleAnimatorCallback>& d) {
    d.Field("Particle", &ParticleAnimatorCallback::Particle);
    d.Method("Play", &ParticleAnimatorCallback::Play);
    d.Method("Stop", &ParticleAnimatorCallback::Stop);
}

void ParticleAnimatorCallback::Play() { Particle->Play(); }
void ParticleAnimatorCallback::Stop(int clear) {
    Particle->Stop(clear == 1 ? StopMode::StopAndClear : StopMode::StopEmitting);
}
