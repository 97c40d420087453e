#include "items/specials/RocketItemAnimationController.h"

#include "items/specials/RocketItem.h"

REGISTER_COMPONENT(RocketItemAnimationController);

void RocketItemAnimationController::Describe(Description<RocketItemAnimationController>& d) {
    d.Base<SettlingAnimationController>();
    FIELDS(_rocketItem, _rocketSprite, _rocketBodySprite);
}

const ItemBase& RocketItemAnimationController::Item() const { return *_rocketItem; }

void RocketItemAnimationController::PlayCreationAnimationFromPrelevel(bool isVertical) {
    Play("CreationFromPrelevel");
    _animator->SetTrigger(isVertical ? "PrelevelVertical" : "PrelevelHorizontal");
}

void RocketItemAnimationController::ResetAnimator() {
    ResetSettling();
    for (const Ref<SpriteRenderer>& renderer : {_rocketSprite, _rocketBodySprite}) {
        renderer->Object()->SetLocalPosition(Vec3());
        renderer->Object()->SetLocalRotation(0);
    }
    _rocketSprite->Object()->SetLocalScale(1);
    _rocketSprite->SetColor(Color::White());
    _rocketBodySprite->SetSprite(nullptr);
}
