#include "app/input/InputManager.h"

#include <algorithm>

#include "app/camera/CameraService.h"
#include "app/input/InputService.h"

using I = InteractableObject;

InputManager::InputManager()
    : Camera(CameraService::Instance().Camera),
      InputController(InputService::Instance().InputController),
      TouchStartedLayerMask(TouchLayers::MaskOf(I::InteractableAllLayerName) |
                            TouchLayers::MaskOf(I::InteractableScrollLayerName)),
      TouchEndedLayerMask(TouchLayers::MaskOf(I::InteractableAllLayerName) |
                          TouchLayers::MaskOf(I::InteractableBaseLayerName)),
      InteractableAllLayer(TouchLayers::IdOf(I::InteractableAllLayerName)) {
    _subscriptions.push_back(
        InputController->TouchStarted.Subscribe([this](Vec3 position) { TouchStarted(position); }));
    _subscriptions.push_back(InputController->TouchMoved.Subscribe([this](Vec3 position) { TouchMoved(position); }));
    _subscriptions.push_back(InputController->TouchEnded.Subscribe([this](Vec3 position) { TouchEnded(position); }));
    _subscriptions.push_back(
        InputController->TouchCancelled.Subscribe([this](Vec3 position) { TouchCancelled(position); }));
    _subscriptions.push_back(InputController->EscapeButtonTriggered.Subscribe([this] { EscapeButtonTriggered(); }));
}

void InputManager::Destroy() {
    _subscriptions.clear();
    UILock.Clear();
}

const std::vector<InteractableObject*>& InputManager::GetHitObjects(Vec2 touchPosition, uint32_t layerMask) {
    _hitObjects.clear();
    const int count = QueryPoint(touchPosition, layerMask, _raycastHits);
    for (int i = 0; i < count; ++i)
        if (I* const interactable = _raycastHits[size_t(i)]->GetComponent<I>(); interactable && interactable->Enabled)
            _interactableObjects.push_back(interactable);
    std::sort(_interactableObjects.begin(), _interactableObjects.end(),
              [](const I* a, const I* b) { return a->CompareTo(*b) < 0; });
    for (I* const interactable : _interactableObjects)
        if (!interactable->IsMask() && (!interactable->TargetMask || IsTargetMaskExist(interactable->TargetMask.Get())))
            _hitObjects.push_back(interactable);
    _interactableObjects.clear();
    return _hitObjects;
}

InteractableObject* InputManager::GetHitObject(Vec2 touchPosition, uint32_t layerMask) {
    const auto& hits = GetHitObjects(touchPosition, layerMask);
    return hits.empty() ? nullptr : hits.front();
}

bool InputManager::IsTargetMaskExist(const InteractableObject* targetMask) const {
    return std::find(_interactableObjects.begin(), _interactableObjects.end(), targetMask) !=
           _interactableObjects.end();
}
