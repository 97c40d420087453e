/*
 * Sizes and tints a sprite to cover the screen, and fades it through the sprite's own colour.
 */
#include "app/ui/effects/VignetteEffectWithTexture.h"

#include "app/dialog/ModalBackdropService.h"
#include "engine/render/SpriteRenderer.h"

REGISTER_COMPONENT(VignetteEffectWithTexture);

void VignetteEffectWithTexture::Describe(Description<VignetteEffectWithTexture>& d) { d.Base<VignetteEffectBase>(); }

void VignetteEffectWithTexture::Initialize(const Sorting& sorting, float opacity, bool extended) {
    const Vec2 size = CoverScreen(sorting, opacity);
    // When extended, a screen of 10 by 20 units gets a sprite of 41.5 by 30, while the touch
    // blocker keeps the plain screen size.
    SpriteRenderer->SetSize(extended ? size * Vec2(4.15f, 1.5f) : size);
    SpriteRenderer->SetColor(ModalBackdropService::Dusk);
}

void VignetteEffectWithTexture::PlayFade(float targetAlpha, std::function<void()> onComplete, float duration) {
    StartFade(FadeTo(SpriteRenderer, targetAlpha, duration), std::move(onComplete));
}
