#pragma once

#include "app/levels/LevelType.h"
#include "level/parties/PartyLevelStrategy.h"

/// The labyrinth party: nothing falls, there are no goals, and one stock of moves lasts for all steps. Selecting a step
/// creates a new strategy, so it keeps no state.
class LabyrinthLevelStrategy final : public PartyLevelStrategy {
public:
    LabyrinthLevelStrategy() : PartyLevelStrategy(::LevelType::Labyrinth, "Labyrinth") {}

    std::string GetLevelVersion() override;
    int GetLevelMove() override;

    std::shared_ptr<ItemBuilder> GetItemBuilder() override;
    std::shared_ptr<LevelGoalService> GetLevelGoalService() override;
    bool HasFallAndFill() override { return false; }
    void SetChildItemToParentCell(ItemBase& childItem, Cell& parentCell) override;
    bool CanCreateSpecialItems() override { return false; }
    bool ShouldShowCubeMatchHints() override { return false; }
    bool ShouldUseLevelGoals() override { return false; }

    void CreateUI() override;
    void CreateBorder() override {}  // each attempt builds its own
    std::string GetLevelQuitDialogPath() override { return "UI/Party/Labyrinth/LabyrinthPartyQuitDialog"; }
    std::string GetLevelRetryDialogPath() override { return "UI/Party/Labyrinth/LabyrinthLevelRetryDialog"; }

    void OnLevelSessionStart() override;
    bool CheckLevelWinCondition() override;
    void LoseLevel() override;
    void WinLevel() override;
    void StartWinSequence() override;

    void FillLevelEndStatusData(Json& json) override;
    int GetLevelWinAnalyticsState() override;
    void SendLevelStartData() override;
    void LevelStatisticOnDestroy(bool isSent) override;
    void SendLevelLoseData() override {}

protected:
    std::string GetBackgroundPath() override { return "UI/Background/LabyrinthGameplayBackground"; }
    std::string GetTopPanelPath() override { return "UI/GamePlay/GamePlayTopPanelLabyrinthParty"; }
    /// The gold is paid when the run is over, not when a tunnel is.
    bool IsWinStored() override;
};
