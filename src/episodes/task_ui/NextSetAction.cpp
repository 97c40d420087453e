#include "episodes/task_ui/NextSetAction.h"

#include "app/camera/CameraService.h"
#include "device/AudioService.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/particles/ParticleSystem.h"
#include "episodes/HomeAccess.h"

REGISTER_COMPONENT(NextSetAction);

static constexpr float SlideDuration = 0.5f, ClapTime = 0.85f, PauseAfterClap = 1 / 12.0f;

void NextSetAction::Describe(Description<NextSetAction>& d) {
    FIELDS(_animator, _clapper, _glowParticle, _trailParticle, _collectParticle);
}

Routine NextSetAction::PlayAnimation() {
    const LockHold input = Home::UILock().Hold();
    const float offScreenX = CameraService::Instance().ScreenWidth / 2 + _clapper->LocalScale().x;
    _glowParticle->Play();
    _trailParticle->Play();
    _clapper->SetX(-offScreenX);
    co_await MoveWorldXTo(_clapper, 0, SlideDuration).SetEase(Ease::OutQuart);

    _animator->Play("ClapperBoard");
    co_await Seconds(ClapTime);
    AudioService::Instance().Play(AudioTag::Main_Next_Set_Clapper);
    _collectParticle->Play();
    co_await Seconds(PauseAfterClap);

    co_await MoveWorldXTo(_clapper, offScreenX, SlideDuration).SetEase(Ease::InQuart);
    Destroy(Object());
}
