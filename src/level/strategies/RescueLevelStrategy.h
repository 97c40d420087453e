/*
 * Declares the strategy for timed rescue levels, which replaces the win and lose checks, the
 * panels and the dialogs of a party level.
 */
#pragma once

#include "level/parties/PartyLevelStrategy.h"

/// A timed level without special items or boosters, won and lost by `RescueLevelService`.
class RescueLevelStrategy final : public PartyLevelStrategy {
public:
    RescueLevelStrategy();

    std::string GetLevelQuitDialogPath() override;
    std::string GetLevelRetryDialogPath() override { return "UI/RescueLevel/RescueLevelRetryDialog"; }
    bool CanClearSelectedLevelData() override;

    float GetLevelContainerOffset() override;
    // Together with the hints switched off below, this leaves plain matching only.
    bool CanCreateSpecialItems() override { return false; }
    bool ShouldShowCubeMatchHints() override { return false; }

    void CreateUI() override;
    void OnLevelSessionStart() override;
    bool CheckLevelWinCondition() override;
    bool CheckLevelLoseCondition() override;
    void OnNoPossibleMoves() override;
    void LoseLevel() override;
    void StartWinSequence() override;
    void FillLevelEndStatusData(Json& json) override;

protected:
    // Only the top panel has its own asset; the bottom path used by CreateUI is inherited.
    std::string GetTopPanelPath() override { return "UI/GamePlay/GamePlayTopPanelRescueLevel"; }
};
