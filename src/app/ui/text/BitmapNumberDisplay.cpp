/*
 * Splits a number into decimal digits, units first, and shows each through the renderer of the
 * same index.
 */
#include "app/ui/text/BitmapNumberDisplay.h"

#include <algorithm>

#include "engine/render/SpriteRenderer.h"

REGISTER_COMPONENT(BitmapNumberDisplay);

void BitmapNumberDisplay::Describe(Description<BitmapNumberDisplay>& d) { FIELDS(Sprites, SpriteRenderers); }

void BitmapNumberDisplay::Show(int number) {
    int rest = number;
    for (int& digit : digits) {
        // 305 becomes 5, 0, 3, -1: zeros within the number stay, leading ones are hidden.
        digit = rest > 0 ? rest % 10 : -1;
        rest /= 10;
    }
    // The loop finds no digit in zero itself.
    if (number == 0) digits[0] = 0;

    const size_t renderers = std::min(SpriteRenderers.size(), digits.size());
    const auto shown =
        std::count_if(digits.begin(), digits.begin() + long(renderers), [](int digit) { return digit >= 0; });
    for (size_t i = 0; i < renderers; ++i) {
        SpriteRenderer& renderer = *SpriteRenderers[i];
        renderer.SetEnabled(digits[i] >= 0);
        if (digits[i] < 0) continue;
        renderer.SetSprite(Sprites.at(size_t(digits[i])));
        // Each hidden digit shifts the rest left by 0.1 to keep the number roughly centred: with
        // two of four shown, units stand at -0.2 and tens at -0.37.
        renderer.Object()->SetLocalPosition(Vec3(float(i) * -0.17f + float(long(renderers) - shown) * -0.1f, 0, 0));
    }
}
