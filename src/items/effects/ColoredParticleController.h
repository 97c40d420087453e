#pragma once

#include "app/ui/effects/ParticleController.h"

/// Its pictures come in the colours of the cubes: each sheet holds six equal blocks, yellow to orange, and every
/// particle draws one of its colour's block.
class ColoredParticleController : public ParticleController {
public:
    static void Describe(Description<ColoredParticleController>& d);
    void SetColor(MatchType color) override;

    /// Returns a colour's sprites as a range of the sheet.
    static FloatRange SheetBlock(const ParticleSystem& particles, MatchType color);

private:
    std::vector<Ref<ParticleSystem>> _coloredParticles;
};

/// A cube bursts. Behind a rocket its smoke is left out.
class CubeItemParticleController final : public ColoredParticleController {
public:
    static void Describe(Description<CubeItemParticleController>& d);
    /// Lasts until the effect is reused.
    void DisableSmokeSubParticle() { _smokeParticle->Object()->SetActive(false); }
    void OnSpawn() override { _smokeParticle->Object()->SetActive(true); }

private:
    Ref<ParticleSystem> _smokeParticle;
};
