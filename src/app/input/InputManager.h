#pragma once

#include <array>

#include "app/ui/touch/InteractableObject.h"
#include "app/util/LockCounter.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"

class InputController;

/// Finds what a touch hits. Each scene has its own from its start to its end.
class InputManager {
public:
    InputManager();
    virtual ~InputManager() = default;
    /// Locks that the scene still holds don't affect later scenes.
    void Destroy();

    /// While held, buttons and the dialogs' backdrop do nothing.
    LockCounter UILock{"UILock"};
    bool CheckInputIsLocked() const { return UILock.IsLocked(); }

    /// Returns the hit objects, front to back. The next query reuses the list.
    const std::vector<InteractableObject*>& GetHitObjects(Vec2 touchPosition, uint32_t layerMask);
    InteractableObject* GetHitObject(Vec2 touchPosition, uint32_t layerMask);

    virtual void TouchStarted(Vec3 touchPosition) = 0;
    virtual void TouchMoved(Vec3 touchPosition) = 0;
    virtual void TouchEnded(Vec3 touchPosition) = 0;
    virtual void TouchCancelled(Vec3 touchPosition) = 0;
    virtual void EscapeButtonTriggered() = 0;

protected:
    /// Searches the hits that the current query has collected.
    bool IsTargetMaskExist(const InteractableObject* targetMask) const;

    Ref<::Camera> Camera;
    Ref<::InputController> InputController;
    const uint32_t TouchStartedLayerMask, TouchEndedLayerMask;
    const int InteractableAllLayer;

private:
    std::array<Collider*, 24> _raycastHits;
    std::vector<InteractableObject*> _interactableObjects, _hitObjects;
    std::vector<Subscription> _subscriptions;
};
