#pragma once

#include "app/ui/effects/ParticleController.h"

class Animator;

/// Crackles on a cube while a magnet's ray holds it.
class MagnetRayReachedParticleController final : public ParticleController {
public:
    static void Describe(Description<MagnetRayReachedParticleController>& d);
    /// Stronger on red, where white shows least.
    void SetColor(MatchType color) override;
    void Play() override;
    void Stop(bool withChildren = true, StopMode mode = StopMode::StopEmitting) override;

private:
    Ref<Animator> _animator;  // on an object of its own
    Ref<ParticleSystem> _ring, _dots;
};
