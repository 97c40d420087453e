/*
 * Gives the rest of the game one lasting object to call while the strategy behind it changes from
 * level to level. Methods fall into two groups: those that test the pointer and return a neutral
 * value when it is null, and those that go through Current and throw std::logic_error. When adding
 * a method, decide which group it belongs to by whether it can be called with no level selected.
 */
#pragma once

#include "app/scopes/ServiceScope.h"
#include "level/strategies/ILevelStrategy.h"

/// Holds the selected level's strategy and forwards all mode-specific calls to it. Outlives levels and scenes. A few
/// calls have defaults for when no level is selected; the others need a selected level.
class LevelStrategyService final : public ApplicationScoped<LevelStrategyService>, public ILevelStrategy {
public:
    /// Creates a new strategy for a level type without replacing the current one.
    std::shared_ptr<ILevelStrategy> GetStrategy(int levelType) const;
    // Takes over the new strategy without calling Deselect on the old one, so call Deselect first
    // if the old one has to clean up. A null pointer leaves no level selected.
    void SetCurrentStrategy(std::shared_ptr<ILevelStrategy> strategy) { _currentStrategy = std::move(strategy); }
    void Deselect() override;
    // Gives a strategy that is still selected its Deselect call when the service ends; if it was
    // deselected before, nothing happens.
    void Destroy() override { Deselect(); }

    // Returns -1 when no level is selected, so callers can tell that case from a real type.
    int LevelType() override { return _currentStrategy ? _currentStrategy->LevelType() : -1; }
    std::string GetLevelName() override;
    std::string GetLevelName(int levelNo) override;
    int GetLevelMoveOffset() override { return _currentStrategy ? _currentStrategy->GetLevelMoveOffset() : 0; }
    // An empty string means that there is no folder to look in, and callers must not treat it as a
    // path.
    std::string GetLevelFolder() override {
        return _currentStrategy ? _currentStrategy->GetLevelFolder() : std::string();
    }
    // True without a strategy, which is also the answer of DefaultLevelStrategy. The test on the
    // left keeps the null pointer from being used.
    bool TryLoadAbLevels() override { return !_currentStrategy || _currentStrategy->TryLoadAbLevels(); }
    std::string GetMode() override;
    float GetLevelContainerOffset() override {
        return _currentStrategy ? _currentStrategy->GetLevelContainerOffset() : 0;
    }
    // Zero is also what DefaultLevelStrategy returns, so a report cannot tell "no level" from "a
    // mode without numbers".
    int GetLevelNoForAnalytics() override { return _currentStrategy ? _currentStrategy->GetLevelNoForAnalytics() : 0; }
    int GetLevelNoForLevelEndAnalytics() override {
        return _currentStrategy ? _currentStrategy->GetLevelNoForLevelEndAnalytics() : 0;
    }

    // From here on, nearly every call needs a selected level and throws std::logic_error
    // otherwise.
    std::string GetLevelVersion() override { return Current().GetLevelVersion(); }
    std::string GetLevelTitle() override { return Current().GetLevelTitle(); }
    int GetLevelMove() override { return Current().GetLevelMove(); }
    void UpdateLevelData(Data::Level::LevelData& levelData) override { Current().UpdateLevelData(levelData); }
    void UpdateResolvedItemGroups() override { Current().UpdateResolvedItemGroups(); }
    // Has to be asked before Deselect, because afterwards there is no strategy left to answer.
    bool CanClearSelectedLevelData() override { return Current().CanClearSelectedLevelData(); }
    std::shared_ptr<ItemBuilder> GetItemBuilder() override { return Current().GetItemBuilder(); }
    std::shared_ptr<LevelGoalService> GetLevelGoalService() override { return Current().GetLevelGoalService(); }
    void SpecialItemExecuted(SpecialItem& specialItem) override { Current().SpecialItemExecuted(specialItem); }
    bool HasFallAndFill() override { return Current().HasFallAndFill(); }
    float GetItemFallSpeedMultiplier() override { return Current().GetItemFallSpeedMultiplier(); }
    void SetChildItemToParentCell(ItemBase& childItem, Cell& parentCell) override {
        Current().SetChildItemToParentCell(childItem, parentCell);
    }
    bool CanCreateSpecialItems() override { return Current().CanCreateSpecialItems(); }
    bool ShouldShowCubeMatchHints() override { return Current().ShouldShowCubeMatchHints(); }
    bool ShouldShowSpecialMatchHints() override { return Current().ShouldShowSpecialMatchHints(); }
    bool ShouldCheckMovesLeft() override { return Current().ShouldCheckMovesLeft(); }
    bool ShouldUseLevelGoals() override { return Current().ShouldUseLevelGoals(); }
    bool IsDirectorFavorAvailable() override { return Current().IsDirectorFavorAvailable(); }
    void InitializeEventPools() override { Current().InitializeEventPools(); }
    void CreateUI() override { Current().CreateUI(); }
    void CreateBorder() override { Current().CreateBorder(); }
    void UpdateUIVisibility() override { Current().UpdateUIVisibility(); }
    void UpdateBorderVisibility() override { Current().UpdateBorderVisibility(); }
    // DefaultLevelStrategy asks for its own dialog path through this method, so a strategy must be
    // the selected one when it shows the quit dialog.
    std::string GetLevelQuitDialogPath() override { return Current().GetLevelQuitDialogPath(); }
    void ShowLevelQuitDialog() override { Current().ShowLevelQuitDialog(); }
    std::string GetEgoDialogPath() override { return Current().GetEgoDialogPath(); }
    std::string GetLevelRetryDialogPath() override { return Current().GetLevelRetryDialogPath(); }
    bool OnLevelQuitWarning(LevelQuitWarning& quitWarning) override {
        return Current().OnLevelQuitWarning(quitWarning);
    }
    void OnLevelSessionStart() override { Current().OnLevelSessionStart(); }
    // Here the strategy is looked up at once, when the call is made, so a missing selection throws
    // to the caller directly.
    Routine PerformLevelStartOperations(LevelStartReason reason) override {
        return Current().PerformLevelStartOperations(reason);
    }
    /// Looks the strategy up when it runs, not when it is made.
    Routine PlayLevelStartUIAnimations(LevelStartReason reason) override;
    void PlayLevelStartEventAnimations() override { Current().PlayLevelStartEventAnimations(); }
    void IncrementTryCount() override { Current().IncrementTryCount(); }
    void IncrementEgoCount() override { Current().IncrementEgoCount(); }
    // Nothing is cached: both conditions are worked out anew by the strategy on every call.
    bool CheckLevelWinCondition() override { return Current().CheckLevelWinCondition(); }
    bool CheckLevelLoseCondition() override { return Current().CheckLevelLoseCondition(); }
    void OnNoPossibleMoves() override { Current().OnNoPossibleMoves(); }
    void LoseLevel() override { Current().LoseLevel(); }
    // Within a strategy, WinLevel calls its own StartWinSequence directly, so that step does not
    // pass through the service again.
    void WinLevel() override { Current().WinLevel(); }
    void StartWinSequence() override { Current().StartWinSequence(); }
    void RegisterTutorialsTriggeredByLevelWin() override { Current().RegisterTutorialsTriggeredByLevelWin(); }
    void OnLevelWinAnimation() override { Current().OnLevelWinAnimation(); }
    void OnBeforeShowWinDialog() override { Current().OnBeforeShowWinDialog(); }
    void OnLevelWinDialogAnimation() override { Current().OnLevelWinDialogAnimation(); }
    // The record is passed on by reference, so the fields that the strategy adds are visible to
    // the caller.
    void FillLevelEndStatusData(Json& json) override { Current().FillLevelEndStatusData(json); }
    void FillLevelStartStatusData(LevelStartStatus& levelStartStatus) override {
        Current().FillLevelStartStatusData(levelStartStatus);
    }
    int GetLevelWinAnalyticsState() override { return Current().GetLevelWinAnalyticsState(); }
    void SendLevelStartData() override { Current().SendLevelStartData(); }
    // Needs the strategy to be still selected while the level's statistics are destroyed;
    // deselecting earlier would turn the final report into an exception.
    void LevelStatisticOnDestroy(bool isSent) override { Current().LevelStatisticOnDestroy(isSent); }
    void SendLevelLoseData() override { Current().SendLevelLoseData(); }

private:
    // The reference is valid only while the strategy stays selected, so do not keep it across a
    // Deselect or a change of strategy.
    ILevelStrategy& Current() const;
    // Null means that no level is selected. Shared ownership lets Deselect clear this member while
    // it is still using the object.
    std::shared_ptr<ILevelStrategy> _currentStrategy;
};
