/*
 * Declares the defaults that level modes build on: simple answers are given inline and longer ones
 * are defined in the source file. Many hooks do nothing here, so a mode overrides only those it
 * needs. The class remains abstract, because a concrete mode still has to supply its type, folder,
 * analytics mode, numbered level name, and the paths of its quit and retry dialogs.
 */
#pragma once

#include "level/strategies/ILevelStrategy.h"

struct JsonRewardPackInfo;

/// A plain level of moves and goals. The modes override what differs.
class DefaultLevelStrategy : public ILevelStrategy {
public:
    // Declaring this overload hides the inherited one that takes a number, so the using
    // declaration below is needed to keep both callable.
    std::string GetLevelName() override;
    using ILevelStrategy::GetLevelName;
    int GetLevelMoveOffset() override { return 0; }
    bool TryLoadAbLevels() override { return true; }
    std::string GetLevelVersion() override;
    std::string GetLevelTitle() override;
    int GetLevelMove() override;
    // The data is passed by reference for a mode to change; by default it is left as loaded.
    void UpdateLevelData(Data::Level::LevelData&) override {}
    void UpdateResolvedItemGroups() override {}
    bool CanClearSelectedLevelData() override { return true; }
    void Deselect() override {}

    std::shared_ptr<ItemBuilder> GetItemBuilder() override;
    std::shared_ptr<LevelGoalService> GetLevelGoalService() override;
    float GetLevelContainerOffset() override;
    void SpecialItemExecuted(SpecialItem&) override {}
    bool HasFallAndFill() override { return true; }
    // A factor, so 1 leaves the normal fall speed and 0 would not mean "unchanged".
    float GetItemFallSpeedMultiplier() override { return 1; }
    void SetChildItemToParentCell(ItemBase& childItem, Cell& parentCell) override;
    bool CanCreateSpecialItems() override { return true; }
    bool ShouldShowCubeMatchHints() override { return true; }
    bool ShouldShowSpecialMatchHints() override { return true; }
    bool ShouldCheckMovesLeft() override { return true; }
    bool ShouldUseLevelGoals() override { return true; }
    bool IsDirectorFavorAvailable() override { return false; }

    void InitializeEventPools() override {}
    void CreateUI() override;
    void CreateBorder() override;
    void UpdateUIVisibility() override {}
    void UpdateBorderVisibility() override {}
    void ShowLevelQuitDialog() override;
    std::string GetEgoDialogPath() override;
    // False tells the caller that no warning was shown.
    bool OnLevelQuitWarning(LevelQuitWarning&) override { return false; }

    void OnLevelSessionStart() override;
    Routine PerformLevelStartOperations(LevelStartReason reason) override;
    Routine PlayLevelStartUIAnimations(LevelStartReason reason) override;
    void PlayLevelStartEventAnimations() override {}
    void IncrementTryCount() override {}
    void IncrementEgoCount() override {}

    bool CheckLevelWinCondition() override;
    bool CheckLevelLoseCondition() override;
    void OnNoPossibleMoves() override {}
    void LoseLevel() override;
    // Overrides should still call this version, or start the win themselves, since both the
    // OnLevelWon event and StartWinSequence hang on it.
    void WinLevel() override;
    void StartWinSequence() override;
    void RegisterTutorialsTriggeredByLevelWin() override {}
    void OnLevelWinAnimation() override {}
    // Sends the level-end event. An override that does not call it must send the event itself, as
    // the champions league does.
    void OnBeforeShowWinDialog() override;
    void OnLevelWinDialogAnimation() override {}

    // Zero stands for "no number" in both methods; modes with numbered levels override them.
    int GetLevelNoForAnalytics() override { return 0; }
    int GetLevelNoForLevelEndAnalytics() override { return 0; }
    void FillLevelEndStatusData(Json& json) override;
    void FillLevelStartStatusData(LevelStartStatus& levelStartStatus) override;
    int GetLevelWinAnalyticsState() override { return 1; }
    void SendLevelStartData() override;
    // Can call OnBeforeShowWinDialog although no dialog will follow, so overrides of that hook
    // must cope with a session that is being torn down.
    void LevelStatisticOnDestroy(bool isSent) override;
    void SendLevelLoseData() override;

    /// "UI/LevelRetry" + "" or "Hard" or "SuperHard" + "Dialog", by the selected level's difficulty.
    static std::string ByDifficulty(const std::string& before, const std::string& after = "");

protected:
    // These three getters feed CreateUI and are protected because only the strategies themselves
    // use them.
    virtual std::string GetBackgroundPath() { return "UI/Background/DefaultGameplayBackground"; }
    virtual std::string GetBottomPanelPath() { return "UI/GamePlay/GamePlayBottomPanel"; }
    virtual std::string GetTopPanelPath() { return "UI/GamePlay/GamePlayTopPanel"; }

    /// A win is stored at once, but reported only before its dialog, seconds later.
    virtual bool IsWinStored();

    /// Adds to the "level_rewards" of a level-end record, if the level was won.
    static void AddRewardIfWon(Json& json, const JsonRewardPackInfo& reward);
};
