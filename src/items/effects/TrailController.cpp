/*
 * Switches a trail renderer on and off for pooled objects, with particles in the derived class.
 * `OnCreate` must have fetched the renderer before `Play`, and recycling calls `Stop`.
 */
#include "items/effects/TrailController.h"

#include "app/ui/effects/ParticleController.h"

REGISTER_COMPONENT(TrailController);
REGISTER_COMPONENT(ParticleTrailController);

void TrailController::Play() { _trailRenderer->SetEnabled(true); }

void TrailController::Stop() {
    if (!_trailRenderer) return;
    // Old points would otherwise reappear at the next use.
    _trailRenderer->Clear();
    _trailRenderer->SetEnabled(false);
}

void TrailController::WaitAndRecycle(float seconds) { RecycleAfter(*this, seconds); }

void ParticleTrailController::Describe(Description<ParticleTrailController>& d) {
    d.Base<TrailController>();
    FIELD(_particles);
}

void ParticleTrailController::Play() {
    TrailController::Play();
    for (const Ref<ParticleSystem>& particles : _particles) particles->Play();
}

void ParticleTrailController::Stop() {
    TrailController::Stop();
    // Clears live particles too, so a reused trail starts empty; destroyed systems are skipped.
    for (const Ref<ParticleSystem>& particles : _particles)
        if (particles) particles->Stop(StopMode::StopAndClear);
}
