/*
 * Lists where a champions league round departs from a main level: its own dialogs, panels and
 * background, its own titles and numbers, and its own win handling. Overrides with empty bodies
 * are deliberate parts of the behaviour, since removing one would bring the inherited version
 * back.
 */
#pragma once

#include "level/strategies/MainLevelStrategy.h"

/// A main level played as a round of the champions league.
class ChampionsLeagueLevelStrategy final : public MainLevelStrategy {
public:
    int GetLevelMoveOffset() override;
    // The default strategy answers true here; a round does not.
    bool TryLoadAbLevels() override { return false; }
    std::string GetMode() override { return "CL_Level"; }
    std::string GetLevelQuitDialogPath() override { return "UI/ChampionsLeague/ChampionsLeagueLevelQuitDialog"; }
    std::string GetLevelRetryDialogPath() override { return "UI/ChampionsLeague/ChampionsLeagueLevelRetryDialog"; }
    std::string GetEgoDialogPath() override { return "UI/ChampionsLeague/ChampionsLeagueEgoDialog"; }
    std::string GetLevelTitle() override;
    std::string GetLevelVersion() override;
    int GetLevelNoForAnalytics() override;
    int GetLevelNoForLevelEndAnalytics() override;
    bool ShouldCheckMovesLeft() override { return true; }
    // Tries and extra purchases of a round leave the counters behind these two calls untouched.
    void IncrementTryCount() override {}
    void IncrementEgoCount() override {}
    void UpdateLevelData(Data::Level::LevelData&) override {}
    void UpdateResolvedItemGroups() override {}

    void OnLevelSessionStart() override;
    void StartWinSequence() override;
    void WinLevel() override;
    void RegisterTutorialsTriggeredByLevelWin() override;
    void OnBeforeShowWinDialog() override;

protected:
    // The three paths below are read by DefaultLevelStrategy::CreateUI, so changing them is enough
    // to change the look of the scene.
    std::string GetBackgroundPath() override { return "UI/Background/ChampionsLeagueGameplayBackground"; }
    std::string GetBottomPanelPath() override { return "UI/GamePlay/GamePlayBottomPanelChampionsLeague"; }
    std::string GetTopPanelPath() override { return "UI/GamePlay/GamePlayTopPanelChampionsLeague"; }
    // Relies on "win_state" being in the record already and adds nothing unless it is 1.
    void FillSpecificLevelEndStatusData(Json& json) override;
    void FillSpecificLevelStartStatusData(LevelStartStatus&) override {}
};
