#include "items/specials/BombItemAnimationController.h"

#include "items/specials/BombItem.h"

REGISTER_COMPONENT(BombItemAnimationController);

void BombItemAnimationController::Describe(Description<BombItemAnimationController>& d) {
    d.Base<SettlingAnimationController>();
    FIELDS(_bombItem, _bombSpriteRenderer);
    METHOD(PlayFuseParticle);
}

void BombItemAnimationController::OnCreate() { _initialBombSprite = _bombSpriteRenderer->GetSprite(); }

const ItemBase& BombItemAnimationController::Item() const { return *_bombItem; }

void BombItemAnimationController::PlayFuseParticle() { _bombItem->UpdateFuseParticle(true); }

void BombItemAnimationController::ResetAnimator() {
    ResetSettling();
    _bombSpriteRenderer->SetSprite(_initialBombSprite);
    _bombSpriteRenderer->Object()->SetLocalPosition(Vec3());
    _bombSpriteRenderer->Object()->SetLocalScale(1);
}
