#pragma once

#include "level/ui/top/TopPanelControllerMain.h"

/// The top panel of a league round. It also shows the trophies that a win would give.
class TopPanelControllerChampionsLeague final : public TopPanelControllerMain {
public:
    static void Describe(Description<TopPanelControllerChampionsLeague>& d);

    Ref<Text> WinStreakText;
    /// A copy of the trophy tag, which the tutorial shows above the dimmed screen.
    Ref<SceneObject> TutorialMask;

    void SetWinStreakText();
    void SetTutorialMaskStatus(bool isActive) { TutorialMask->SetActive(isActive); }
    void SetTutorialMaskSortingLayer(int layerId);

private:
    void InitializeMoveDisplay() override {}
    std::string GetCoinDisplayPath() const override { return "UI/GamePlay/CoinDisplayChampionsLeague"; }
    std::string GetGoalDisplayPath() const override { return "UI/GoalDisplayChampionsLeague"; }
};
