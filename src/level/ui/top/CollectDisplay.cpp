#include "level/ui/top/CollectDisplay.h"

#include "device/AudioService.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"

void CollectDisplay::Describe(Description<CollectDisplay>& d) {
    FIELDS(GoalSpriteRenderer, CheckSprite, RingParticle, StarParticle, CheckParticle);
}

void CollectDisplay::PlayCollectAnimation() {
    RingParticle->Play();
    _collectAnimation.Kill(KillMode::Complete);
    SceneObject* const icon = GoalSpriteRenderer->Object();
    icon->SetLocalScale(_goalDisplayScale);
    _collectAnimation = ShakeScale(icon, 0.22f, {0.2f, 0.2f}, 10, 90, true).OnComplete([this] {
        GoalSpriteRenderer->Object()->SetLocalScale(_goalDisplayScale);
        --_collectActiveAnimationCounter;
    });
    if (_collectActiveAnimationCounter <= 1) PlayStars();
}

void CollectDisplay::PlayStars() { StarParticle->Play(); }

void CollectDisplay::ResetCollectAnimation() {
    _collectAnimation.Kill();
    _collectActiveAnimationCounter = 0;
}

void CollectDisplay::PlayCheckMark() {
    SceneObject* const check = CheckSprite->Object();
    check->SetActive(true);
    check->SetLocalScale(3);
    _goalCheckSequence.Kill();
    _goalCheckSequence = Sequence(this);
    _goalCheckSequence.Append(ScaleTo(check, 1, 0.3f).SetEase(Ease::OutBack, 2));
    _goalCheckSequence.InsertCallback(0.1f, [this] { CheckParticle->Play(); });
    AudioService::Instance().Play(AudioTag::Gameplay_UI_GoalTick);
}

void CollectDisplay::HideCheckMark() {
    _goalCheckSequence.Kill();
    CheckSprite->Object()->SetActive(false);
}

void CollectDisplay::OnDestroy() {
    _collectAnimation.Kill();
    _goalCheckSequence.Kill();
}
