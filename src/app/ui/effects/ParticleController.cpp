/*
 * Passes play and stop calls to the particle system on the object, and recycles the effect when
 * that system stops or a timed wait ends. Without a particle system the calls do nothing.
 */
#include "app/ui/effects/ParticleController.h"

#include "app/pool/Remembered.h"

REGISTER_COMPONENT(ParticleController);

static Routine WaitAndRecycleEffect(Remembered<IPoolable> effect, float seconds) {
    co_await Seconds(seconds);
    if (IPoolable* const still = effect.Get()) PoolingExtensions::Recycle(*still);
}

void RecycleAfter(IPoolable& effect, float seconds) {
    // Runs in the application scope, so the wait isn't tied to the effect's own object.
    ScopeManager::ApplicationScope()->CreateTask(WaitAndRecycleEffect(&effect, seconds));
}

void ParticleController::OnCreate() {
    _particleSystem = GetComponent<ParticleSystem>();
    if (!_particleSystem) return;
    _stopped = _particleSystem->OnStopped.Subscribe([this] {
        // Recycling stops the system too, through `OnRecycle`, so a stop may be reported for an
        // effect that is already back in its pool.
        if (!IsInPool) PoolingExtensions::Recycle(*this);
    });
}

bool ParticleController::IsPlaying() const { return _particleSystem && _particleSystem->IsPlaying(); }
void ParticleController::Play() {
    if (_particleSystem) _particleSystem->Play();
}
void ParticleController::Stop(bool withChildren, StopMode mode) {
    if (_particleSystem) _particleSystem->Stop(mode, withChildren);
}
void ParticleController::WaitAndRecycle(float seconds) { RecycleAfter(*this, seconds); }
