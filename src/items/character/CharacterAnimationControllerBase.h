#pragma once

#include "engine/animation/Animator.h"

/// Decides which clip a character plays next. All clips end in one hub state, where the controller advances its mood
/// state machine.
class CharacterAnimationControllerBase : public Component {
public:
    static constexpr int MoodDefault = 0, MoodIdle = 1, MoodHappy = 2, MoodWorried = 3, MoodCheer = 4,
                         MoodInfinitelyHappy = 5;
    static constexpr int StateStart = 0, StateLoop = 1, StateEnd = 2;

    static void Describe(Description<CharacterAnimationControllerBase>&) {}

    int CurrentMood = 0;
    int TargetMood = 0;  // the mood to enter when the current one ends
    int CurrentState = 0;
    int MoodVariant = 0, StateVariant = 0;
    int LoopCounter = 0;

    StateId GetNextAnimationHash();
    void SetTargetMood(int mood) { TargetMood = mood; }
    void Reset();

    void OnStart() override;
    void OnDestroy() override;

protected:
    virtual void SetNextAnimationState() = 0;
    static bool CheckRandom(int total, int threshold);

private:
    StateId CurrentWorriedLoopAnimation() const;
};
