#include "items/specials/RocketItemAnimationController.h"

#include "items/specials/RocketItem.h"

REGISTER_COMPONENT(RocketItemAnimationController);

static constexpr StateId PlayLoopFlag = "PlayLoop", LoopOverFlag = "LoopOver";
static constexpr int SettlingRounds = 3;

void RocketItemAnimationController::Describe(Description<RocketItemAnimationController>& d) {
    d.Field("Animator", &RocketItemAnimationController::_animator);
    d.Field("RocketItem", &RocketItemAnimationController::_rocketItem);
    d.Field("RocketSprite", &RocketItemAnimationController::_rocketSprite);
    d.Field("RocketBodySprite", &RocketItemAnimationController::_rocketBodySprite);
    d.Method("DecreaseLoopCounter", &RocketItemAnimationController::DecreaseLoopCounter);
}

void RocketItemAnimationController::Play(const std::string& state) {
    _animator->SetEnabled(true);
    _animator->PlayAt(state, 0);
}

void RocketItemAnimationController::PlayCreationAnimation(const std::string& orientation) {
    _fallStarted = _rocketItem->ItemFall->OnFallStarted.Subscribe([this] { _animator->SetBool(PlayLoopFlag, true); });
    Play(orientation + "CreationStart");
}

void RocketItemAnimationController::PlayCreationAnimationFromPrelevel(bool isVertical) {
    Play("CreationFromPrelevel");
    _animator->SetTrigger(isVertical ? "PrelevelVertical" : "PrelevelHorizontal");
}

void RocketItemAnimationController::PlayCreatedFromMagnetAnimation(const std::string& orientation) { Play(orientation + "CreatedFromMagnet"); }

void RocketItemAnimationController::DecreaseLoopCounter() {
    if (_rocketItem->ItemFall->IsFalling() || --_counter != 0) return;
    _animator->SetBool(LoopOverFlag, true);
    _fallStarted = {};
}

void RocketItemAnimationController::ResetAnimator() {
    _fallStarted = {};
    _counter = SettlingRounds;
    _animator->SetBool(PlayLoopFlag, false);
    _animator->SetBool(LoopOverFlag, false);
    _animator->SetEnabled(false);
    for (const Ref<SpriteRenderer>& renderer : {_rocketSprite, _rocketBodySprite}) {
        renderer->Object()->SetLocalPosition(Vec3());
        renderer->Object()->SetLocalRotation(0);
    }
    _rocketSprite->Object()->SetLocalScale(1);
    _rocketSprite->SetColor(Color::White());
    _rocketBodySprite->SetSprite(nullptr);
}
