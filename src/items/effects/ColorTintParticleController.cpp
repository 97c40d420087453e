/*
 * Maps a cube colour to a tint and applies it as the start colour of each listed particle system.
 * The palette is a plain described struct, so other controllers can hold one with different
 * values.
 */
#include "items/effects/ColorTintParticleController.h"

REGISTER_COMPONENT(ColorTintParticleController);

void TintPalette::Describe(Description<TintPalette>& d) { FIELDS(yellow, red, blue, green, purple, orange); }

Color TintPalette::Of(MatchType color) const {
    switch (color) {
        case MatchType::Yellow: return yellow;
        case MatchType::Red: return red;
        case MatchType::Blue: return blue;
        case MatchType::Green: return green;
        case MatchType::Purple: return purple;
        // Orange has no case of its own and arrives here too.
        default: return orange;
    }
}

void ColorTintParticleController::Describe(Description<ColorTintParticleController>& d) {
    d.Base<ParticleController>();
    FIELD(_particlesToPaint);
}

void ColorTintParticleController::SetColor(MatchType color) {
    // A fresh palette holds the default colours, so this controller's tints are the same for all
    // templates.
    for (const Ref<ParticleSystem>& particles : _particlesToPaint) particles->SetStartColor(TintPalette().Of(color));
}
