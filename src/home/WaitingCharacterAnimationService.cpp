#include "home/WaitingCharacterAnimationService.h"

#include "app/camera/CameraService.h"
#include "app/dialog/ModalBackdropInteractable.h"
#include "app/dialog/ModalBackdropService.h"
#include "app/resources/ResourcesService.h"
#include "app/ui/Sorting.h"
#include "engine/input/Input.h"
#include "engine/render/SpriteRenderer.h"
#include "home/CharacterAnimationControllerMainScene.h"

REGISTER_COMPONENT(WaitingCharacterAnimationService);

void WaitingCharacterAnimationService::Describe(Description<WaitingCharacterAnimationService>& d) {
    FIELDS(WaitingRotateBar, AnimationController);
}

void WaitingCharacterAnimationService::Initialize() {
    RegisterSelf();
    CameraService& camera = CameraService::Instance();
    SceneObject* const background = CreateObject("WaitingModalBackground", Object());
    auto* const sprite = background->AddComponent<SpriteRenderer>();
    sprite->SetSprite(ResourcesService::Instance().GetSquareSprite());
    sprite->SetColor(ModalBackdropService::Dusk.WithAlpha(DimAlpha));
    sprite->SetLayerId(SortingLayerUtils::DialogLayerId);
    const auto coverScreen = [background, &camera] {
        background->SetLocalScale({camera.ScreenWidth + 5, camera.ScreenHeight + 5});
    };
    coverScreen();
    Listen(camera.OnCameraSizeChanged, coverScreen);
    background->AddComponent<BoxCollider>();
    background->AddComponent<ModalBackdropInteractable>()->BackdropSprite = sprite;
}

void WaitingCharacterAnimationService::Show(bool show, int sortingOrderOffset) {
    Object()->SetActive(show);
    const int difference = sortingOrderOffset - std::exchange(_currentSortingOrderOffset, sortingOrderOffset);
    for (SpriteRenderer* renderer : Object()->GetComponentsBelow<SpriteRenderer>(Inactive::Include))
        renderer->ShiftOrder(difference);
    for (SpriteMask* mask : Object()->GetComponentsBelow<SpriteMask>(Inactive::Include)) {
        mask->SetBackOrder(mask->BackOrder() + difference);
        mask->SetFrontOrder(mask->FrontOrder() + difference);
    }
    if (show)
        StartRotation();
    else
        StopRotation();
}

void WaitingCharacterAnimationService::StartRotation() {
    _waitingRotateTween.Kill();
    _waitingRotateTween = RotateBy(WaitingRotateBar, -360, 2.5f).SetEase(Ease::Linear).SetLoops(Forever);
}

void WaitingCharacterAnimationService::StopRotation() {
    _waitingRotateTween.Kill();
    if (AnimationController) AnimationController->Reset();
}
