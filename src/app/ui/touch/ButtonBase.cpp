#include "app/ui/touch/ButtonBase.h"

#include "app/input/InputManager.h"
#include "app/input/InputService.h"
#include "app/scene/SceneManager.h"
#include "app/ui/Sorting.h"
#include "engine/render/SpriteRenderer.h"

void ButtonBase::Describe(Description<ButtonBase>& d) {
    d.Base<InteractableObject>();
    FIELDS(BackgroundSprite, ScaleMode, PressScaleRatio);
}

bool ButtonBase::DefaultCheckInputIsLocked() {
    const SceneManager* const scenes = SceneManager::Find();
    InputManager* const input = scenes && scenes->ActiveScene ? scenes->ActiveScene->GetInputManager() : nullptr;
    return !input || input->CheckInputIsLocked();  // buttons are locked between scenes
}

int ButtonBase::GetOrder() const {
    const SpriteRenderer* const sprite = BackgroundSprite.Get();
    return sprite ? SortingLayerUtils::GetRenderOrder(sprite->LayerId(), sprite->Order()) : 0;
}
void ButtonBase::SetLayer() { SetTouchLayer(InteractableAllLayerName); }

void ButtonBase::OnCreate() {
    InteractableObject::OnCreate();
    _spriteTransform =
        ScaleMode == ::ScaleMode::WholeObject || !BackgroundSprite ? Object() : BackgroundSprite->Object();
    _defaultScale = _spriteTransform->LocalScale();
}

void ButtonBase::OnStart() {
    Listen(OnTouchStarted, [this](Vec2 position) { Started(position); });
    Listen(OnTouchEnded, [this](Vec2 position) { Ended(position); });
    Listen(OnTouchCancelled, [this](Vec2 position) { Canceled(position); });
}

void ButtonBase::SetScale(Vec2 scale) { _spriteTransform->SetLocalScale(scale); }
void ButtonBase::SetRestingScale(Vec2 scale) {
    _defaultScale = scale;
    SetScale(scale);
}

void ButtonBase::Started(Vec2) {
    if (Enabled && !CheckInputIsLocked()) SetScale(_defaultScale * PressScaleRatio);
}

void ButtonBase::Ended(Vec2 touchPosition) {
    SetScale(_defaultScale);
    if (!Enabled) return;
    // Check again: a lock taken while the finger was down cancels the press.
    if (CheckInputIsLocked()) return InputService::Instance().LogIgnoredTap(*this, "it is locked");
    Invoke(touchPosition);
}

void ButtonBase::Canceled(Vec2) { SetScale(_defaultScale); }
