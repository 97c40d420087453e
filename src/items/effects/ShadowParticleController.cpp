/*
 * Plays particle systems in pairs, a main one and its shadow, by giving both the same random seed
 * before they start. The subclasses add a colour, chosen from a sprite sheet or as a tint, or a
 * sideways direction. Colour and direction are plain setters on top of the shared `Play`.
 */
#include "items/effects/ShadowParticleController.h"

#include "engine/util/Random.h"
#include "items/effects/ColoredParticleController.h"

REGISTER_COMPONENT(ShadowParticleController);
REGISTER_COMPONENT(ColoredShadowParticleController);
REGISTER_COMPONENT(ColorTintShadowParticleController);
REGISTER_COMPONENT(LogItemParticleController);

void ShadowParticleController::Describe(Description<ShadowParticleController>& d) {
    d.Base<ParticleController>();
    FIELDS(_mainParticles, _shadowParticles);
}

void ShadowParticleController::Play() {
    // Pairs go by index, and the shorter list sets the limit: with 3 main systems and 2 shadows,
    // the third keeps its own seed.
    for (size_t i = 0; i < std::min(_mainParticles.size(), _shadowParticles.size()); ++i) {
        const auto seed = uint32_t(Random::Integer(1, 20000));
        _mainParticles[i]->SetSeed(seed);
        _shadowParticles[i]->SetSeed(seed);
    }
    // Comes after the seeds, since a seed has to be in place when a system starts emitting.
    ParticleController::Play();
}

void ColoredShadowParticleController::Describe(Description<ColoredShadowParticleController>& d) {
    d.Base<ShadowParticleController>();
    FIELD(_coloredParticles);
}

void ColoredShadowParticleController::SetColor(MatchType color) {
    // Just the start of the block, so main and shadow show the same picture: 12 sprites and colour
    // 3 give 2/6.
    for (const Ref<ParticleSystem>& particles : _coloredParticles)
        particles->SetStartFrame(ColoredParticleController::SheetBlock(*particles, color).min);
}

void ColorTintShadowParticleController::Describe(Description<ColorTintShadowParticleController>& d) {
    d.Base<ShadowParticleController>();
    FIELD(_particlesToPaint);
    // Optional, so a template without a palette keeps the default colours.
    FIELD(_palette).Optional();
}

void ColorTintShadowParticleController::SetColor(MatchType color) {
    for (const Ref<ParticleSystem>& particles : _particlesToPaint) particles->SetStartColor(_palette.Of(color));
}

void LogItemParticleController::SetDirection(Direction direction) {
    struct Speed {
        float start, end;
    };
    struct Spread {
        Speed from, to;
    } spread;
    // Without a direction the debris spreads both ways, at first between -4 and 4, slowing to
    // between -2 and 2.
    if (direction == Direction::None)
        spread = {{-4, -2}, {4, 2}};
    else if (direction == Direction::Right)
        spread = {{0, 0}, {7, 5}};
    else if (direction == Direction::Left)
        spread = {{-7, -5}, {0, 0}};
    else
        return;
    // Runs over a particle's lifetime from 0 to 1; to the right, the upper bound falls from 7 to
    // 5.
    const auto overLife = [](Speed speed) { return Curve::Linear(0, speed.start, 1, speed.end); };
    // Shadows get the same curves, otherwise they would part from their main particles.
    for (const auto* list : {&_mainParticles, &_shadowParticles})
        for (const Ref<ParticleSystem>& particles : *list)
            particles->SetVelocityX(overLife(spread.from), overLife(spread.to));
}
