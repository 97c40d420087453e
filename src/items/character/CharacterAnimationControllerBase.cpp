/*
 * Chooses a character's next clip from its mood, the phase within that mood and the variants. Each
 * request first lets the subclass advance these fields through `SetNextAnimationState`, then maps
 * them to a clip name, so asking twice moves the machine on twice. From start to destruction the
 * controller is registered with the animation service.
 */
#include "items/character/CharacterAnimationControllerBase.h"

#include "engine/util/Random.h"
#include "items/character/CharacterAnimationService.h"

void CharacterAnimationControllerBase::OnStart() { CharacterAnimationService::Instance().Register(this); }
void CharacterAnimationControllerBase::OnDestroy() {
    // `Find` may return null, for which there is nothing to deregister from.
    if (CharacterAnimationService* const service = CharacterAnimationService::Find()) service->Deregister(this);
}

void CharacterAnimationControllerBase::Reset() {
    // Zero stands for `MoodDefault` and `StateStart`, so the character returns to its first
    // default idle.
    CurrentMood = TargetMood = CurrentState = MoodVariant = StateVariant = LoopCounter = 0;
}

bool CharacterAnimationControllerBase::CheckRandom(int total, int threshold) {
    return Random::Integer(0, total) < threshold;
}

StateId CharacterAnimationControllerBase::CurrentWorriedLoopAnimation() const {
    return StateVariant == 1 ? "WorriedLoop2" : "WorriedLoop1";
}

StateId CharacterAnimationControllerBase::GetNextAnimationHash() {
    SetNextAnimationState();
    // A state other than the three phases falls back to the default idle.
    const auto clip = [this](StateId start, StateId loop, StateId end) {
        return CurrentState == StateStart  ? start
               : CurrentState == StateLoop ? loop
               : CurrentState == StateEnd  ? end
                                           : StateId("DefaultIdle1");
    };
    switch (CurrentMood) {
        // A single clip without phases, as is the cheer, so `CurrentState` plays no part.
        case MoodDefault: return StateVariant == 0 ? "DefaultIdle1" : "DefaultIdle2";
        case MoodIdle: return clip("IdleStart", "IdleLoop", "IdleEnd");
        case MoodHappy:
            return MoodVariant == 0 ? clip("Happy1Start", "Happy1Loop", "Happy1End")
                                    : clip("Happy2Start", "Happy2Loop", "Happy2End");
        case MoodWorried: return clip("WorriedStart", CurrentWorriedLoopAnimation(), "WorriedEnd");
        case MoodCheer: return "Cheer";
        // Shares its start with the first happy variant but has its own loop and end, and ignores
        // `MoodVariant`.
        case MoodInfinitelyHappy: return clip("Happy1Start", "Happy1ShortLoop", "Happy1CheerfulEnd");
        default: return "DefaultIdle1";
    }
}
