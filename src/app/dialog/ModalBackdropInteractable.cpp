#include "app/dialog/ModalBackdropInteractable.h"

#include "app/dialog/DialogService.h"
#include "app/ui/Sorting.h"
#include "app/ui/touch/ButtonBase.h"
#include "engine/render/SpriteRenderer.h"

REGISTER_COMPONENT(ModalBackdropInteractable);

void ModalBackdropInteractable::Describe(Description<ModalBackdropInteractable>& d) {
    d.Base<InteractableObject>();
    FIELD(BackdropSprite);
}

int ModalBackdropInteractable::GetOrder() const {
    const SpriteRenderer* const sprite = BackdropSprite.Get();
    return sprite ? SortingLayerUtils::GetRenderOrder(sprite->LayerId(), sprite->Order()) : 0;
}

void ModalBackdropInteractable::OnStart() {
    // The second half of a double tap must not close the dialog that the first half has opened.
    Listen(OnTouchStarted, [this](Vec2) {
        const DialogBase* const dialog = DialogService::Instance().CurrentDialog();
        _isTooEarly = dialog && dialog->ShowAnimation.IsActive();
    });
    Listen(OnTouchEnded, [this](Vec2) {
        if (!_isTooEarly && !ButtonBase::DefaultCheckInputIsLocked()) Invoke();
    });
}
