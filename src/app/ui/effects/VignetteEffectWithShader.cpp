/*
 * Stretches a sprite over the screen and fades it through the colour property of its own material.
 * `Initialize` sets the size and starting colour, and `PlayFade` then changes only the alpha.
 */
#include "app/ui/effects/VignetteEffectWithShader.h"

#include "app/dialog/ModalBackdropService.h"
#include "engine/render/Material.h"
#include "engine/render/SpriteRenderer.h"

REGISTER_COMPONENT(VignetteEffectWithShader);

void VignetteEffectWithShader::Describe(Description<VignetteEffectWithShader>& d) { d.Base<VignetteEffectBase>(); }

static constexpr Color Dusk = ModalBackdropService::Dusk;

static const PropertyId& ColorProperty() {
    static const PropertyId color("_Color");
    return color;
}

void VignetteEffectWithShader::Initialize(const Sorting& sorting, float opacity, bool) {
    // The size is applied as a scale, so the sprite itself is expected to be one unit wide and
    // high.
    SpriteRenderer->Object()->SetLocalScale(CoverScreen(sorting, opacity));
    SpriteRenderer->OwnMaterial().SetColor(ColorProperty(), Dusk);
}

void VignetteEffectWithShader::PlayFade(float targetAlpha, std::function<void()> onComplete, float duration) {
    // Starting from the present alpha avoids a jump when a running fade is replaced: one cut off
    // at 0.4 goes on from 0.4.
    const float alpha = SpriteRenderer->OwnMaterial().GetColor(ColorProperty()).a;
    const auto set = [this](float value) {
        SpriteRenderer->OwnMaterial().SetColor(ColorProperty(), Dusk.WithAlpha(value));
    };
    StartFade(TweenValue(alpha, targetAlpha, duration, set, this), std::move(onComplete));
}
