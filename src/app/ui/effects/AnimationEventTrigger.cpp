/*
 * Looks up an entry by the index it is called with, then plays or stops that particle effect or
 * invokes that bound action. The four methods share one bounds check and are listed in the
 * description beside the two lists.
 */
#include "app/ui/effects/AnimationEventTrigger.h"

#include "app/ui/effects/ParticleController.h"

REGISTER_COMPONENT(AnimationEventTrigger);

void AnimationEventTrigger::Describe(Description<AnimationEventTrigger>& d) {
    FIELD(Particles).Optional();
    FIELD(Actions).Optional();
    METHOD(TriggerParticle);
    METHOD(StopParticle);
    METHOD(StopEmitting);
    METHOD(TriggerAction);
}

// Returns a pointer to the slot in the list, so callers dereference twice to reach an effect. With
// three entries, 0 to 2 are found, while -1 and 3 give null.
template <class List> static auto* At(List& list, int index) {
    return index >= 0 && size_t(index) < list.size() ? &list[size_t(index)] : nullptr;
}

void AnimationEventTrigger::TriggerParticle(int index) {
    if (auto* const particle = At(Particles, index)) (*particle)->Play();
}
void AnimationEventTrigger::StopParticle(int index) {
    if (auto* const particle = At(Particles, index)) (*particle)->Stop(true, StopMode::StopAndClear);
}
void AnimationEventTrigger::StopEmitting(int index) {
    if (auto* const particle = At(Particles, index)) (*particle)->StopEmitting();
}
void AnimationEventTrigger::TriggerAction(int index) {
    if (auto* const action = At(Actions, index)) action->Invoke();
}
