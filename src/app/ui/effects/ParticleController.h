#pragma once

#include "app/levels/MatchType.h"
#include "app/pool/Pooling.h"
#include "engine/particles/ParticleSystem.h"

/// A pooled effect: plays the particle system on its object and those below, and goes back to its pool when the last
/// particle is gone. Templates leave `PlayOnEnable` off, so that colour and place are settled first.
class ParticleController : public Component, public IPoolable {
public:
    static void Describe(Description<ParticleController>&) {}

    /// Overridden by effects that come in the cube colours.
    virtual void SetColor(MatchType color) {}

    virtual bool IsPlaying() const;
    virtual void Play();
    virtual void Stop(bool withChildren = true, StopMode mode = StopMode::StopEmitting);
    /// Live particles are left to finish.
    virtual void StopEmitting() { Stop(); }
    ParticleSystem* System() const { return _particleSystem.Get(); }
    /// Does nothing if the controller has been recycled or destroyed by then.
    void WaitAndRecycle(float seconds);

    SceneObject* PooledObject() const override { return Object(); }
    void OnRecycle() override { Stop(true, StopMode::StopAndClear); }
    void OnCreate() override;

private:
    Ref<ParticleSystem> _particleSystem;
    Subscription _stopped;
};

/// Recycles a pooled effect after a delay, unless it has been recycled or destroyed by then.
void RecycleAfter(IPoolable& effect, float seconds);
