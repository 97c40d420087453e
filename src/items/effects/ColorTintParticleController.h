#pragma once

#include "app/ui/effects/ParticleController.h"

/// Brighter than the cubes themselves, to shine over them.
struct TintPalette {
    static void Describe(Description<TintPalette>& d);
    /// Returns orange for a value that is not a colour.
    Color Of(MatchType color) const;

    Color yellow = Color::Hex(0xFFE600), red = Color::Hex(0xFF3124), blue = Color::Hex(0x29A7FF),
          green = Color::Hex(0x5DFF29), purple = Color::Hex(0xD929FF), orange = Color::Hex(0xFF6E19);
};

/// White pictures, painted in the colour of a cube.
class ColorTintParticleController : public ParticleController {
public:
    static void Describe(Description<ColorTintParticleController>& d);
    void SetColor(MatchType color) override;

private:
    std::vector<Ref<ParticleSystem>> _particlesToPaint;
};
