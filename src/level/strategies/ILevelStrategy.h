/*
 * Defines the contract between the shared level code and the individual game modes.
 * LevelStrategyService implements the same interface and forwards to the selected mode, so callers
 * can use the service without knowing which mode is active. Apart from the destructor every method
 * is pure, so a new one must be added to the service as well as to DefaultLevelStrategy or to the
 * concrete modes.
 */
#pragma once

#include <memory>
#include <string>

#include "engine/core/Routine.h"

// Forward declarations are enough, since these types appear only as references or inside returned
// shared pointers. Code that uses the objects must include their headers.
class Cell;
class ItemBase;
class ItemBuilder;
class Json;
class LevelGoalService;
class LevelQuitWarning;
class SpecialItem;
struct LevelStartStatus;
enum class LevelStartReason;
namespace Data::Level {
class LevelData;
}

/// What one level mode decides: its files, its interface, how it is won and lost, what happens at the end, what is
/// reported.
class ILevelStrategy {
public:
    // Allows a strategy to be destroyed through a pointer to this interface.
    virtual ~ILevelStrategy() = default;

    // files and names
    virtual int LevelType() = 0;
    virtual std::string GetLevelName() = 0;
    // Names a level by the given number, whereas the overload above names the selected one.
    virtual std::string GetLevelName(int levelNo) = 0;
    virtual int GetLevelMoveOffset() = 0;
    virtual std::string GetLevelFolder() = 0;
    virtual bool TryLoadAbLevels() = 0;
    virtual std::string GetMode() = 0;  // for analytics
    virtual std::string GetLevelVersion() = 0;
    virtual std::string GetLevelTitle() = 0;
    virtual int GetLevelMove() = 0;
    // Changes the caller's data in place; nothing is returned.
    virtual void UpdateLevelData(Data::Level::LevelData& levelData) = 0;
    virtual void UpdateResolvedItemGroups() = 0;
    virtual bool CanClearSelectedLevelData() = 0;
    // Called when the mode is given up. The service has already dropped its pointer by then, so an
    // implementation must not reach itself through the service.
    virtual void Deselect() = 0;

    // board
    virtual std::shared_ptr<ItemBuilder> GetItemBuilder() = 0;
    virtual std::shared_ptr<LevelGoalService> GetLevelGoalService() = 0;
    virtual float GetLevelContainerOffset() = 0;
    virtual void SpecialItemExecuted(SpecialItem& specialItem) = 0;
    virtual bool HasFallAndFill() = 0;
    virtual float GetItemFallSpeedMultiplier() = 0;
    virtual void SetChildItemToParentCell(ItemBase& childItem, Cell& parentCell) = 0;
    virtual bool CanCreateSpecialItems() = 0;
    virtual bool ShouldShowCubeMatchHints() = 0;
    virtual bool ShouldShowSpecialMatchHints() = 0;
    virtual bool ShouldCheckMovesLeft() = 0;
    virtual bool ShouldUseLevelGoals() = 0;
    virtual bool IsDirectorFavorAvailable() = 0;

    // interface
    virtual void InitializeEventPools() = 0;
    virtual void CreateUI() = 0;
    virtual void CreateBorder() = 0;
    virtual void UpdateUIVisibility() = 0;
    virtual void UpdateBorderVisibility() = 0;
    virtual std::string GetLevelQuitDialogPath() = 0;
    virtual void ShowLevelQuitDialog() = 0;
    virtual std::string GetEgoDialogPath() = 0;
    virtual std::string GetLevelRetryDialogPath() = 0;
    /// True when a warning is shown.
    virtual bool OnLevelQuitWarning(LevelQuitWarning& quitWarning) = 0;

    // start
    virtual void OnLevelSessionStart() = 0;
    // The whole start phase. The default version plays the animations of the next method and then
    // notifies the level, so an override has to keep that notification.
    virtual Routine PerformLevelStartOperations(LevelStartReason reason) = 0;
    virtual Routine PlayLevelStartUIAnimations(LevelStartReason reason) = 0;
    virtual void PlayLevelStartEventAnimations() = 0;
    virtual void IncrementTryCount() = 0;
    virtual void IncrementEgoCount() = 0;

    // end
    virtual bool CheckLevelWinCondition() = 0;
    // May be true together with the win condition, because the default version asks only whether
    // moves are left.
    virtual bool CheckLevelLoseCondition() = 0;
    virtual void OnNoPossibleMoves() = 0;
    virtual void LoseLevel() = 0;
    // Handles the win as a whole; the default version announces it and then calls
    // StartWinSequence.
    virtual void WinLevel() = 0;
    // Only creates the component that stores and plays the win, so a mode can replace that part
    // alone.
    virtual void StartWinSequence() = 0;
    virtual void RegisterTutorialsTriggeredByLevelWin() = 0;
    virtual void OnLevelWinAnimation() = 0;
    // Reports the win. It also runs when a session with a stored win is destroyed early, in which
    // case no dialog appears.
    virtual void OnBeforeShowWinDialog() = 0;
    virtual void OnLevelWinDialogAnimation() = 0;

    // analytics
    virtual int GetLevelNoForAnalytics() = 0;
    // Separate from the number above because a win can advance a mode's counter before the end is
    // reported.
    virtual int GetLevelNoForLevelEndAnalytics() = 0;
    virtual void FillLevelEndStatusData(Json& json) = 0;
    virtual void FillLevelStartStatusData(LevelStartStatus& levelStartStatus) = 0;
    virtual int GetLevelWinAnalyticsState() = 0;
    virtual void SendLevelStartData() = 0;
    // The last chance to report a level whose session is being destroyed.
    virtual void LevelStatisticOnDestroy(bool isSent) = 0;
    virtual void SendLevelLoseData() = 0;
};
