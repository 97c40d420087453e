#pragma once

#include "tutorials/level/GameTutorial.h"

class GamePlayPrelevelBoosterPanelController;

/// Has the player place a free plane before the first move, and then says that more boosters can follow.
class InGamePrelevelBoosterTutorial final : public GameTutorial {
public:
    InGamePrelevelBoosterTutorial(DefaultTutorialDialog& dialog, Action onComplete);
    std::string GetTutorialName() const override { return "In Game Prelevel Booster Tutorial"; }

private:
    void Begin() override { Run(WaitUntilPanelSequenceEnds()); }
    Routine WaitUntilPanelSequenceEnds();
    bool FitsLevel() const override;
    void HighlightArea() override;
    Routine WaitUntilSpecialItemPlacement();
    void ShowSecondScreen();
    void CleanUp() override;

    const Ref<GamePlayPrelevelBoosterPanelController> _panelController;
};
