#include "app/dialog/ModalBackdropService.h"

#include "app/camera/CameraService.h"
#include "app/dialog/ModalBackdropInteractable.h"
#include "app/log/LogManager.h"
#include "app/resources/ResourcesService.h"
#include "app/ui/Sorting.h"
#include "engine/input/Input.h"

ModalBackdropService::ModalBackdropService() {
    SceneObject* const backdrop = Scope()->CreateSceneObject("ModalBackdrop");
    _modalBackdrop = backdrop->AddComponent<SpriteRenderer>();
    _modalBackdrop->SetSprite(ResourcesService::Instance().GetSquareSprite());
    _modalBackdrop->SetColor(Dusk);
    SetSorting(SortingLayerUtils::DialogLayerId, 0);
    ScaleModalBackdrop();
    _cameraSizeChanged = CameraService::Instance().OnCameraSizeChanged.Subscribe([this] { ScaleModalBackdrop(); });
    backdrop->AddComponent<BoxCollider>();
    _modalInteractable = backdrop->AddComponent<ModalBackdropInteractable>();
    _modalInteractable->BackdropSprite = _modalBackdrop;
    backdrop->SetActive(false);
}

void ModalBackdropService::Destroy() {
    _cameraSizeChanged.End();
    StopFade();
}

void ModalBackdropService::StopFade() {
    _modalSequence.Kill();
    _isFadingOverNextScene = false;
}

void ModalBackdropService::SetSorting(int layerId, int order) {
    _modalBackdrop->SetLayerId(layerId);
    _modalBackdrop->SetOrder(order);
}

void ModalBackdropService::ScaleModalBackdrop() {
    const CameraService& camera = CameraService::Instance();
    _modalBackdrop->Object()->SetLocalScale({camera.ScreenWidth + 5, camera.ScreenHeight + 5});
}

void ModalBackdropService::Lock(bool value) {
    _lock = value;
    LogManager::LogInfo(LogTag::Dialog, std::string("Modal backdrop ") + (value ? "locked" : "unlocked") + ".");
}

void ModalBackdropService::AssignOnClickAction(Callback<> onClick) {
    if (_lock)
        return LogManager::LogWarning(LogTag::Dialog, "Can not assign action to modal backdrop because of lock!");
    _modalInteractable->AssignAction(std::move(onClick));
}

void ModalBackdropService::FadeIn(float targetDuration, float modalAlpha, float delay) {
    if (_lock) return LogManager::LogWarning(LogTag::Dialog, "Can not fade in modal backdrop because of lock!");
    StopFade();
    _modalInteractable->SetActive(true);
    _modalBackdrop->Object()->SetActive(true);
    _modalBackdrop->SetColor(Dusk.WithAlpha(_modalBackdrop->Alpha()));  // a flash may have left another colour
    const float share = (DefaultAlpha - _modalBackdrop->Alpha()) / DefaultAlpha;
    _modalSequence = Sequence(_modalBackdrop.Get());
    _modalSequence.AppendInterval(delay).Append(
        FadeTo(_modalBackdrop, modalAlpha, share * targetDuration).SetEase(Ease::OutQuad));
}

void ModalBackdropService::FadeOut(float targetDuration, float delay, std::function<void()> onFadeOutComplete) {
    if (_lock) return LogManager::LogWarning(LogTag::Dialog, "Can not fade out modal backdrop because of lock!");
    if (_isFadingOverNextScene) return;
    StopFade();
    const float share = _modalBackdrop->Alpha() / DefaultAlpha;
    _modalSequence = Sequence(_modalBackdrop.Get());
    _modalSequence.AppendInterval(delay).Append(
        FadeTo(_modalBackdrop, 0, share * targetDuration).SetEase(Ease::OutQuad));
    _modalSequence.OnComplete([this, onFadeOutComplete = std::move(onFadeOutComplete)] {
        _isFadingOverNextScene = false;
        _modalInteractable->AssignAction({});
        _modalBackdrop->SetColor(Dusk);
        _modalBackdrop->Object()->SetActive(false);
        if (onFadeOutComplete) onFadeOutComplete();
    });
}

void ModalBackdropService::FadeOutOverNextScene(float targetDuration, float delay) {
    _lock = false;  // whoever locked it ends with the scene
    FadeOut(targetDuration, delay);
    _isFadingOverNextScene = true;
}

void ModalBackdropService::Hide() {
    StopFade();
    _modalInteractable->AssignAction({});
    _modalBackdrop->Object()->SetActive(false);
    _modalBackdrop->SetAlpha(0);
}

void ModalBackdropService::Reset() {
    _lock = false;
    SetMaskInteraction(MaskInteraction::None);
    if (!_isFadingOverNextScene) return Hide();
    _modalInteractable->AssignAction({});
    _modalInteractable->SetActive(false);
}

void ModalBackdropService::Flash(Color color, float fadeDuration, int layerId, int order) {
    if (_lock || _modalBackdrop->Object()->IsActive()) return;
    SetSorting(layerId, order);
    ShowInstant(color);
    _modalInteractable->SetActive(false);
    FadeOut(fadeDuration);
}

void ModalBackdropService::ShowInstant(Color color) {
    StopFade();
    _modalInteractable->SetActive(true);
    _modalInteractable->AssignAction({});
    _modalBackdrop->Object()->SetActive(true);
    _modalBackdrop->SetColor(color);
}
