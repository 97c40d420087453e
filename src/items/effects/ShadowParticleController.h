#pragma once

#include "app/util/Direction.h"
#include "items/effects/ColorTintParticleController.h"

/// Each of its main systems has a shadow that moves exactly like it.
class ShadowParticleController : public ParticleController {
public:
    static void Describe(Description<ShadowParticleController>& d);
    void Play() override;

protected:
    std::vector<Ref<ParticleSystem>> _mainParticles, _shadowParticles;
};

/// Shows the first picture of its colour's block. (See `ColoredParticleController`.)
class ColoredShadowParticleController final : public ShadowParticleController {
public:
    static void Describe(Description<ColoredShadowParticleController>& d);
    void SetColor(MatchType color) override;

private:
    std::vector<Ref<ParticleSystem>> _coloredParticles;
};

/// Tints white sprites. A template may define its own colours.
class ColorTintShadowParticleController final : public ShadowParticleController {
public:
    static void Describe(Description<ColorTintShadowParticleController>& d);
    void SetColor(MatchType color) override;

private:
    std::vector<Ref<ParticleSystem>> _particlesToPaint;
    TintPalette _palette;
};

/// Debris from a log machine, which flies along the log's direction.
class LogItemParticleController final : public ShadowParticleController {
public:
    static void Describe(Description<LogItemParticleController>& d) { d.Base<ShadowParticleController>(); }
    /// Up and down keep the template's settings.
    void SetDirection(Direction direction);
};
