/*
 * Links a bomb with its clips: it gives the settling base its item and passes the clips' fuse call
 * on to UpdateFuseParticle.
 */
#include "items/specials/BombItemAnimationController.h"

#include "items/specials/BombItem.h"

REGISTER_COMPONENT(BombItemAnimationController);

void BombItemAnimationController::Describe(Description<BombItemAnimationController>& d) {
    d.Base<SettlingAnimationController>();
    FIELD(_bombItem);
    METHOD(PlayFuseParticle);
}

const ItemBase& BombItemAnimationController::Item() const { return *_bombItem; }

void BombItemAnimationController::PlayFuseParticle() { _bombItem->UpdateFuseParticle(true); }
