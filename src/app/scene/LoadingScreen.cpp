#include "app/scene/LoadingScreen.h"

#include "app/camera/CameraService.h"
#include "app/resources/ResourcesService.h"
#include "app/ui/touch/TouchBlockArea.h"
#include "engine/input/Input.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"

REGISTER_COMPONENT(LoadingScreen);

void LoadingScreen::Describe(Description<LoadingScreen>& d) { FIELDS(LoadingText, BackgroundRenderer); }

void LoadingScreen::Initialize() {
    _textY = LoadingText->Object()->LocalPosition().y;
    FitToScreen();
    Listen(CameraService::Instance().OnCameraSizeChanged, [this] { FitToScreen(); });
    CreateTouchBlocker();
}

void LoadingScreen::FitToScreen() {
    const CameraService& camera = CameraService::Instance();
    // The camera zooms out for tall and large levels; the picture must keep its size on the screen.
    const float zoom = camera.ScreenHeight / (2 * camera.CalculateOrthographicSize(nullptr));
    const Asset<Sprite> picture = ResourcesService::Instance().GetSplashSprite();
    BackgroundRenderer->SetSprite(picture);
    const Vec2 size = picture->Size() * zoom;
    BackgroundRenderer->Object()->SetLocalScale(
        std::max(camera.ScreenWidth / size.x, camera.ScreenHeight / size.y));  // covers the screen
    const bool isShort = camera.Ratio == AspectRatio::Ratio9x16;
    LoadingText->Object()->SetLocalY(_textY + (isShort ? Ratio9x16TextOffset : 0));
    Object()->SetLocalPosition(Vec2(0, isShort ? Ratio9x16Offset * zoom : 0));
    Object()->SetLocalScale(zoom);
}

void LoadingScreen::CreateTouchBlocker() {
    constexpr float size = 1000;  // covers the screen at every camera size
    SceneObject* const object = CreateObject("TouchBlocker", Object());
    object->AddComponent<BoxCollider>()->SetSize({size, size});
    _touchBlocker = object->AddComponent<TouchBlockArea>();
    _touchBlocker->SetSorting(SortingLayerUtils::LoadingLayerId, 0);
}

void LoadingScreen::SetAlpha(float alpha) {
    // A switch that was cancelled may have left a fade behind.
    KillTweensOf(LoadingText.Get());
    KillTweensOf(BackgroundRenderer.Get());
    LoadingText->SetAlpha(alpha);
    BackgroundRenderer->SetColor(Color::White().WithAlpha(alpha));
}

Routine LoadingScreen::Fade(float from, float to) {
    SetAlpha(from);
    FadeTo(LoadingText, to, LoadingFadeTime);
    co_await FadeTo(BackgroundRenderer, to, LoadingFadeTime);
}

Routine LoadingScreen::Show(bool fadeIn, std::string text) {
    _touchBlocker->Object()->SetActive(true);
    LoadingText->SetEnabled(true);
    BackgroundRenderer->SetEnabled(true);
    LoadingText->SetText(std::move(text));
    // After a switch that was cancelled, the picture can still be visible.
    if (const float alpha = BackgroundRenderer->Alpha(); fadeIn && alpha < 1) co_await Fade(alpha, 1);
    SetAlpha(1);
}

Routine LoadingScreen::Hide(bool fadeOut) {
    if (fadeOut) co_await Fade(1, 0);
    SetAlpha(0);
    BackgroundRenderer->SetEnabled(false);
    LoadingText->SetEnabled(false);
    _touchBlocker->Object()->SetActive(false);
}
