/*
 * Holds what the vignettes share: fitting the touch blocker to the screen, sorting the sprite, and
 * running one fade at a time. `PlayFadeOut` relies on the derived class's `PlayFade`, which
 * decides how the alpha is changed.
 */
#include "app/ui/effects/VignetteEffectBase.h"

#include "app/camera/CameraService.h"
#include "engine/input/Input.h"
#include "engine/render/SpriteRenderer.h"

void VignetteEffectBase::Describe(Description<VignetteEffectBase>& d) {
    FIELDS(BoxCollider, TouchBlockArea, SpriteRenderer);
}

Vec2 VignetteEffectBase::CoverScreen(const Sorting& sorting, float opacity) {
    const CameraService& camera = CameraService::Instance();
    // Converts to local units: a screen 10 wide at scale 2 gives 5. Only x is read, so the scale
    // must be uniform and not zero.
    const Vec2 size = Vec2(camera.ScreenWidth, camera.ScreenHeight) / Object()->LocalScale().x;
    Opacity = opacity;
    BoxCollider->SetSize(size);
    SpriteRenderer->SetLayerId(sorting.LayerId);
    SpriteRenderer->SetOrder(sorting.Order);
    return size;
}

void VignetteEffectBase::StartFade(const Tween& fade, std::function<void()> onComplete) {
    // Ended first, so that two fades don't write the same alpha.
    FadeSequence.Kill();
    FadeSequence = Sequence(this);
    FadeSequence.Append(fade);
    if (onComplete) FadeSequence.OnComplete(std::move(onComplete));
}

void VignetteEffectBase::PlayFadeOut(bool destroy) {
    PlayFade(
        0,
        [this, destroy] {
            if (destroy) Destroy(Object());
        },
        FadeDuration);
}
