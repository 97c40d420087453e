/*
 * Keeps a character's animator going from clip to clip through its hub state; the animator must
 * exist at OnCreate, while the controller is looked up on each entry.
 */
#include "items/character/CharacterStateMachineBehaviour.h"

REGISTER_COMPONENT(CharacterStateMachineBehaviour);

void CharacterStateMachineBehaviour::OnCreate() {
    Animator* const animator = GetComponent<Animator>();
    _stateEntered = animator->OnStateEntered.Subscribe([this, animator](StateId state) {
        if (state != Hub) return;
        if (auto* const controller = GetComponent<CharacterAnimationControllerBase>())
            animator->Play(controller->GetNextAnimationHash());
    });
}
