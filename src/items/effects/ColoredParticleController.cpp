/*
 * Picks sprites by colour: `SheetBlock` turns a colour into a fraction of the sheet, and
 * `SetColor` gives that range to each listed system as its start frame.
 */
#include "items/effects/ColoredParticleController.h"

REGISTER_COMPONENT(ColoredParticleController);
REGISTER_COMPONENT(CubeItemParticleController);

void ColoredParticleController::Describe(Description<ColoredParticleController>& d) {
    d.Base<ParticleController>();
    FIELD(_coloredParticles);
}

FloatRange ColoredParticleController::SheetBlock(const ParticleSystem& particles, MatchType color) {
    // At least 1, so an empty sheet does not divide by zero.
    const int count = std::max(particles.SpriteCount(), 1);
    // Whole sprites per colour: 12 sprites give 2 / 12, so colour 2 spans 1/6 to 2/6. Fewer than
    // six give an empty range at 0.
    const float block = float(count / 6) / float(count);
    return {float(int(color) - 1) * block, float(int(color)) * block};
}

void ColoredParticleController::SetColor(MatchType color) {
    for (const Ref<ParticleSystem>& particles : _coloredParticles)
        particles->SetStartFrame(SheetBlock(*particles, color));
}

void CubeItemParticleController::Describe(Description<CubeItemParticleController>& d) {
    d.Base<ColoredParticleController>();
    FIELD(_smokeParticle);
}
