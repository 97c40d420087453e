#include "items/specials/BombItemAnimationController.h"

#include "items/specials/BombItem.h"

REGISTER_COMPONENT(BombItemAnimationController);

static constexpr StateId PlayLoopFlag = "PlayLoop", LoopOverFlag = "LoopOver";
static constexpr int SettlingRounds = 3;

void BombItemAnimationController::Describe(Description<BombItemAnimationController>& d) {
    d.Field("Animator", &BombItemAnimationController::_animator);
    d.Field("BombItem", &BombItemAnimationController::_bombItem);
    d.Field("BombSpriteRenderer", &BombItemAnimationController::_bombSpriteRenderer);
    d.Method("DecreaseLoopCounter", &BombItemAnimationController::DecreaseLoopCounter);
    d.Method("PlayFuseParticle", &BombItemAnimationController::PlayFuseParticle);
}

void BombItemAnimationController::OnCreate() { _initialBombSprite = _bombSpriteRenderer->GetSprite(); }

void BombItemAnimationController::Play(StateId state) {
    _animator->SetEnabled(true);
    _animator->PlayAt(state, 0);
}

void BombItemAnimationController::PlayCreationAnimation() {
    _fallStarted = _bombItem->ItemFall->OnFallStarted.Subscribe([this] { _animator->SetBool(PlayLoopFlag, true); });
    Play("CreationStart");
}

void BombItemAnimationController::DecreaseLoopCounter() {
    if (_bombItem->ItemFall->IsFalling() || --_counter != 0) return;
    _animator->SetBool(LoopOverFlag, true);
    _fallStarted = {};
}

void BombItemAnimationController::PlayFuseParticle() { _bombItem->UpdateFuseParticle(true); }

void BombItemAnimationController::ResetAnimator() {
    _fallStarted = {};
    _counter = SettlingRounds;
    _animator->SetBool(PlayLoopFlag, false);
    _animator->SetBool(LoopOverFlag, false);
    _animator->SetEnabled(false);
    _bombSpriteRenderer->SetSprite(_initialBombSprite);
    _bombSpriteRenderer->Object()->SetLocalPosition(Vec3());
    _bombSpriteRenderer->Object()->SetLocalScale(1);
}
