#pragma once

#include "app/scopes/ServiceScope.h"

class CharacterAnimationControllerBase;

/// Sets the mood of the characters beside the board. Each one changes when its current clip ends.
class CharacterAnimationService final : public ApplicationScoped<CharacterAnimationService> {
public:
    static constexpr int CriticalMoveCount = 3;

    void Register(CharacterAnimationControllerBase* controller);
    void Deregister(CharacterAnimationControllerBase* controller);
    /// Takes a mood of `CharacterAnimationControllerBase`. Ignored during a tutorial.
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
