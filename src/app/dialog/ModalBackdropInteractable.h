#pragma once

#include "app/ui/touch/InteractableObject.h"

class SpriteRenderer;

/// Takes every touch on a sprite that dims the screen; a tap runs one action.
class ModalBackdropInteractable final : public InteractableObject {
public:
    static void Describe(Description<ModalBackdropInteractable>& d);
    ModalBackdropInteractable() { IsBackdrop = true; }

    Ref<SpriteRenderer> BackdropSprite;

    /// An empty callback clears the action.
    void AssignAction(Callback<> action);
    void Invoke() { _onClick(); }

    bool TakesTaps() const override { return bool(_onClick); }
    bool IsTouchPassEnabled() const override { return false; }
    int GetOrder() const override;
    void SetLayer() override { SetTouchLayer(InteractableAllLayerName); }
    void OnStart() override;

private:
    Callback<> _onClick;
};
