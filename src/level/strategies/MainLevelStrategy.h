/*
 * Declares the strategy for main levels as a set of overrides on DefaultLevelStrategy. Asset paths
 * are answered inline, while whatever needs a service is defined in the source file. Subclasses
 * can adjust the analytics through two protected hooks without replacing the methods that call
 * them.
 */
#pragma once

#include "level/strategies/DefaultLevelStrategy.h"

/// The numbered levels of the main game. The only mode that live events, move segmentation and home tutorials take part
/// in.
class MainLevelStrategy : public DefaultLevelStrategy {
public:
    int LevelType() override;
    using DefaultLevelStrategy::GetLevelName;
    // This override would hide the base overloads of the same name; the using declaration above
    // keeps them callable.
    std::string GetLevelName(int levelNo) override;
    std::string GetLevelFolder() override;
    std::string GetMode() override { return "Level"; }
    // Built through ByDifficulty, unlike the fixed background path, so the dialog can differ
    // between difficulties.
    std::string GetLevelQuitDialogPath() override { return ByDifficulty("UI/LevelQuit", "Dialog"); }
    std::string GetLevelRetryDialogPath() override { return ByDifficulty("UI/LevelRetry", "Dialog"); }
    int GetLevelNoForAnalytics() override;
    // Can differ from GetLevelNoForAnalytics: that one follows the inventory's current level, this
    // one the level on the board, so a finished level keeps its own number even if the player has
    // moved on.
    int GetLevelNoForLevelEndAnalytics() override;
    bool ShouldCheckMovesLeft() override;
    bool IsDirectorFavorAvailable() override;
    // False only while level 1 is loaded.
    bool CanClearSelectedLevelData() override;
    bool OnLevelQuitWarning(LevelQuitWarning& quitWarning) override;
    void IncrementTryCount() override;
    void IncrementEgoCount() override;
    void UpdateLevelData(Data::Level::LevelData& levelData) override;
    void UpdateResolvedItemGroups() override;

    void OnLevelSessionStart() override;
    Routine PerformLevelStartOperations(LevelStartReason reason) override;
    void PlayLevelStartEventAnimations() override;
    void CreateUI() override;
    void InitializeEventPools() override;
    /// While the won level counts its coins, each special item that goes off gives one.
    void SpecialItemExecuted(SpecialItem& specialItem) override;
    void OnLevelWinAnimation() override;
    void OnLevelWinDialogAnimation() override;
    void OnNoPossibleMoves() override;
    void LoseLevel() override;
    void WinLevel() override;
    void RegisterTutorialsTriggeredByLevelWin() override;
    void OnBeforeShowWinDialog() override;
    void FillLevelEndStatusData(Json& json) override;
    void FillLevelStartStatusData(LevelStartStatus& levelStartStatus) override;

protected:
    std::string GetBackgroundPath() override { return "UI/Background/MainGameplayBackground"; }
    std::string GetBottomPanelPath() override { return ByDifficulty("UI/GamePlay/GamePlayBottomPanel"); }
    std::string GetTopPanelPath() override { return ByDifficulty("UI/GamePlay/GamePlayTopPanel"); }
    // Called at the end of FillLevelEndStatusData, after the base fields and the rewards are in
    // place.
    virtual void FillSpecificLevelEndStatusData(Json& json);
    virtual void FillSpecificLevelStartStatusData(LevelStartStatus& levelStartStatus);
};
