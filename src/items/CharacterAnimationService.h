#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// How the characters beside the board feel about the game.
class CharacterAnimationService final : public ApplicationScoped<CharacterAnimationService> {
public:
    void OnLevelRetry() { NOT_BUILT_YET("characters that react to the game"); }
    void OnLevelWon() {}
    void OnLevelLost() {}
    void OnCriticalMoveCountLeft() {}
    void OnComboLaunched() {}
    void SetTargetMood(int mood) {}
};
