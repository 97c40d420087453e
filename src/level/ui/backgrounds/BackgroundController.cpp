/*
 * Shows the level background and a second renderer with the same picture, the overlay, whose
 * shader radius is animated to reveal it. Initialize places both to cover the screen and then
 * derives the shader's centre from that placement. SetSprite and SetColor always change the two
 * together, so the overlay matches the picture beneath it.
 */
#include "level/ui/backgrounds/BackgroundController.h"

#include "app/camera/CameraService.h"
#include "board/grid/SortingService.h"
#include "engine/render/Material.h"
#include "engine/render/SpriteRenderer.h"
#include "level/parties/reflex/ReflexPartyTintController.h"
#include "level/ui/backgrounds/StrategyBackgroundController.h"

REGISTER_COMPONENT(BackgroundController);

static constexpr float FadeOutStartRadius = 0, FadeOutEndRadius = 10;

void BackgroundController::Describe(Description<BackgroundController>& d) {
    FIELDS(Image, Overlay, StrategyBackgroundController, BelowCurtain);
}

void BackgroundController::Initialize(float overlayVerticalScale) {
    StrategyBackgroundController->Initialize();
    // Must run before the shader setup, which reads the overlay's position and scale.
    OnScreenSizeChanged();
    InitializeOverlayShader(overlayVerticalScale);
}

void BackgroundController::OnScreenSizeChanged() {
    const CameraService& camera = CameraService::Instance();
    const Vec2 size = Image->GetSprite()->Size();
    // The larger ratio covers the screen in both directions: a 10 by 20 picture on a 9 by 12
    // screen gets max(0.9, 0.6) = 0.9.
    const float scale = std::max(camera.ScreenWidth / size.x, camera.ScreenHeight / size.y);
    // What a 9:16 screen of this width would show above and below this one; half of the upper part comes back.
    const float cut = std::max(0.0f, camera.ScreenWidth * 16 / 9 - camera.ScreenHeight) / 2;
    // On a 9 by 12 screen, cut is (16 - 12) / 2 = 2 and the picture moves down by 1. At 9:16 or
    // narrower, cut is 0 and nothing moves.
    const Vec2 position(0, BelowCurtain ? -cut / 2 : 0);
    const SortingService& sorting = SortingService::Instance();
    const auto place = [&](SpriteRenderer& renderer, Sorting place) {
        renderer.Object()->SetLocalScale(scale);
        renderer.Object()->SetLocalPosition(position);
        renderer.SetLayerId(place.LayerId);
        renderer.SetOrder(place.Order);
    };
    place(*Image, sorting.GetSortingForBackground());
    place(*Overlay, sorting.GetSortingForOverlay());
}

void BackgroundController::SetSprite(Asset<Sprite> sprite) {
    Image->SetSprite(sprite);
    Overlay->SetSprite(std::move(sprite));
    // Must follow the change of sprite, whose size it reads. It also sets the vertical scale to 2,
    // replacing the one given to Initialize.
    UpdateOverlayShader();
}
void BackgroundController::SetColor(Color color) {
    Image->SetColor(color);
    Overlay->SetColor(color);
}

ReflexPartyTintController* BackgroundController::EnableReflexPartyTintController() {
    if (auto* const existing = Object()->GetComponent<ReflexPartyTintController>()) return existing;
    // Replaces the ratio of 10 set by Initialize, so this belongs after it. Repeated calls return
    // the existing controller above.
    Overlay->OwnMaterial().SetFloat("_ratio", 7.15f);
    auto* const tint = Object()->AddComponent<ReflexPartyTintController>();
    tint->Initialize(*Image);
    return tint;
}

// ---- the overlay ----

void BackgroundController::UpdateOverlayShader() {
    const Vec2 size = Overlay->GetSprite()->Size();
    Material& material = Overlay->OwnMaterial();
    material.SetFloat("_scaleX", 2 * size.x / size.y);
    material.SetFloat("_scaleY", 2);
}

void BackgroundController::InitializeOverlayShader(float verticalScale) {
    Material& material = Overlay->OwnMaterial();
    material.SetFloat("_radius", FadeOutStartRadius);
    material.SetFloat("_x", 0.5f);
    // Converts the offset into the picture's own units. Moved down by 1 at scale 0.9 with height
    // 20, the centre rises from 0.475 to about 0.531, so the iris still opens at the same height
    // on screen.
    const Vec2 moved = Overlay->Object()->LocalPosition().XY() / Overlay->Object()->LocalScale().y;
    material.SetFloat("_y", 0.475f - moved.y / Overlay->GetSprite()->Size().y);
    material.SetFloat("_ratio", 10);
    material.SetInteger("_transitionLength", 2);
    material.SetFloat("_scaleY", verticalScale);
}

Routine BackgroundController::FadeOutRoutine(float duration) {
    Overlay->Object()->SetActive(true);
    // Resets the radius so that a repeated fade starts closed again.
    Overlay->OwnMaterial().SetFloat("_radius", FadeOutStartRadius);
    // OutBack overshoots, so the radius briefly exceeds 10 before settling there.
    co_await MaterialTo(Overlay.Get(), "_radius", FadeOutEndRadius, duration).SetEase(Ease::OutBack);
}
void BackgroundController::DisableOverlay() { Overlay->Object()->SetActive(false); }
