#pragma once

#include "level/dialogs/quit/LevelQuitWarningCharacter.h"

class Animator;

/// Holds the boosters that will be lost, and is sorry to see them go.
class LevelQuitWarningCharacterDirectorsFavor final : public LevelQuitWarningCharacter {
public:
    static void Describe(Description<LevelQuitWarningCharacterDirectorsFavor>& d);

    Ref<::Animator> Animator;
    std::vector<Ref<SceneObject>> RewardObjects;  // by state

    void Initialize() override;
    void OnQuitClick(float waitTime, std::function<void()> onComplete) override;

private:
    static Routine PlayCharacterAnimation(Ref<::Animator> animator, float waitTime);
};
