#pragma once

#include "app/scopes/ServiceScope.h"

class CharacterAnimationControllerBase;

/// How the characters beside the board feel about the game. Each changes its face when its running clip has ended.
class CharacterAnimationService final : public ApplicationScoped<CharacterAnimationService> {
public:
    static constexpr int CriticalMoveCount = 3;

    void Register(CharacterAnimationControllerBase* controller);
    void Deregister(CharacterAnimationControllerBase* controller);
    /// One of the moods of `CharacterAnimationControllerBase`. Refused during a lesson.
    void SetTargetMood(int mood);

    void OnLevelRetry();
    void OnLevelWon();
    void OnLevelLost();
    void OnCriticalMoveCountLeft();
    void OnComboLaunched();
    void OnEgoPurchase();
    void OnTutorialStarted();
    void OnTutorialEnded();
    void Destroy() override;

private:
    bool _moodOverridable = true;
    std::vector<Ref<CharacterAnimationControllerBase>> _registeredControllers;
};
