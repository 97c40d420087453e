/*
 * Plays a lock's rattle when a clip asks for it, and picks a random idle state each time an
 * animator returns to its hub state.
 */
#include "episodes/framework/UnlockAnimationController.h"

#include "device/AudioService.h"
#include "engine/animation/Animator.h"
#include "engine/util/Random.h"

REGISTER_COMPONENT(UnlockAnimationController);
REGISTER_COMPONENT(UnlockAnimationStateMachineBehaviour);

static constexpr StateId HubState = "Hub";
static constexpr StateId IdleStates[] = {"EpisodeUnlockAnimation_idle_1", "EpisodeUnlockAnimation_idle_2",
                                         "EpisodeUnlockAnimation_idle_3"};

void UnlockAnimationController::Describe(Description<UnlockAnimationController>& d) { METHOD(PlayShakeSound); }

void UnlockAnimationController::PlayShakeSound() { AudioService::Instance().Play(AudioTag::Main_Unlock_Shake); }

void UnlockAnimationStateMachineBehaviour::OnCreate() {
    Animator* const animator = GetComponent<Animator>();
    _stateEntered = animator->OnStateEntered.Subscribe([animator](StateId state) {
        // The upper bound is the count, 3, and has to be exclusive to keep the index within 0 to
        // 2. The chosen state isn't the hub, so this handler doesn't set itself off again.
        if (state == HubState) animator->Play(IdleStates[Random::Integer(0, int(std::size(IdleStates)))]);
    });
}
