/*
 * Builds one screen-sized sprite in the application scope and fades its opacity on request;
 * Initialize has to run before PlayFade, which uses the sprite unchecked.
 */
#include "episodes/tasks/StarTaskModalBackdrop.h"

#include "app/camera/CameraService.h"
#include "app/resources/ResourcesService.h"
#include "app/ui/Sorting.h"

static constexpr int BackdropOrder = 1000;
static constexpr float ScreenMargin = 5;

void StarTaskModalBackdrop::Initialize() {
    const CameraService& camera = CameraService::Instance();
    SceneObject* const object = ScopeManager::ApplicationScope()->CreateSceneObject("StarTaskModalBackdrop");
    object->SetActive(false);
    // The margin is added to both width and height, making the sheet larger than the screen.
    object->SetLocalScale({camera.ScreenWidth + ScreenMargin, camera.ScreenHeight + ScreenMargin});
    _modalBackdrop = object->AddComponent<SpriteRenderer>();
    _modalBackdrop->SetSprite(ResourcesService::Instance().GetSquareSprite());
    _modalBackdrop->SetColor({0, 0, 0, 0});
    _modalBackdrop->SetLayerId(SortingLayerUtils::UiLayerId);
    _modalBackdrop->SetOrder(BackdropOrder);
}

float StarTaskModalBackdrop::PlayFade(float targetFade, float duration) {
    // Stops a fade still running, so that two tweens don't pull at the same colour.
    _modalSequence.Kill();
    _modalBackdrop->Object()->SetActive(true);
    _modalSequence = FadeTo(_modalBackdrop, targetFade, duration).SetEase(Ease::OutQuad);
    return duration;
}

void StarTaskModalBackdrop::Destroy() {
    _modalSequence.Kill();
    // Does nothing when no sprite was created or it is already gone.
    if (_modalBackdrop) ::Destroy(_modalBackdrop->Object());
}
