#pragma once

#include "tutorials/dialogs/DefaultTutorialDialog.h"
#include "tutorials/level/LevelTutorial.h"

/// Explains the trophy multiplier in the first round of the champions league.
class ChampionsLeagueGameplayTutorial final : public LevelTutorial {
public:
    ChampionsLeagueGameplayTutorial(DefaultTutorialDialog& dialog, Action onComplete);
    std::string GetTutorialName() const override { return "Champions League Gameplay Tutorial"; }

private:
    void HighlightArea() override;
    void CleanUp() override;
    void OnClosed() override;
    void OnEnded() override;
};
