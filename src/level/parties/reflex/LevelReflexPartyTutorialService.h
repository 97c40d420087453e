#pragma once

#include "level/parties/reflex/LevelReflexPartyService.h"

/// The first reflex level. It asks for two fixed colours without a time limit, then takes their points back and starts
/// the real game.
class LevelReflexPartyTutorialService final : public LevelReflexPartyService {
public:
    /// Set it before the service of an attempt is first used.
    static inline bool TutorialModeEnabled = false;

    void OnLevelStart() override { Initialize(); }
    /// Drains the disco ball. Nothing happens when it is empty.
    void PlayFakeCountdown(float seconds);

private:
    void PlayLevelStartSequence(float delay, bool playActionText) override;
    void SetCountdown() override;
    void UpdateScore() override;
    void SelectRandomMatchType() override;

    Routine ClearScoreWithDelay(float delay);
    Routine FakeCountdown(float seconds);

    int _tutorialStep = 0;  // the number of targets chosen so far
    std::shared_ptr<Task> _fakeTutorialTask;
};
