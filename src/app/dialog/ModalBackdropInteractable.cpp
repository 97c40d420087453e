#include "app/dialog/ModalBackdropInteractable.h"

#include "app/ui/Sorting.h"
#include "app/ui/touch/ButtonBase.h"
#include "engine/render/SpriteRenderer.h"

REGISTER_COMPONENT(ModalBackdropInteractable);

void ModalBackdropInteractable::Describe(Description<ModalBackdropInteractable>& d) {
    d.Base<InteractableObject>();
    FIELD(BackdropSprite);
}

void ModalBackdropInteractable::AssignAction(Callback<> action) {
    _onClick = std::move(action);
    ChangeMeaning();
}

int ModalBackdropInteractable::GetOrder() const {
    const SpriteRenderer* const sprite = BackdropSprite.Get();
    return sprite ? SortingLayerUtils::GetRenderOrder(sprite->LayerId(), sprite->Order()) : 0;
}

void ModalBackdropInteractable::OnStart() {
    Listen(OnTouchEnded, [this](Vec2) {
        if (!ButtonBase::DefaultCheckInputIsLocked()) Invoke();
    });
}
